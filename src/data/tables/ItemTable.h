#pragma once

#include "core/Initializable.h"
#include "data/IStaticDataAccessor.h"
#include "data/tables/ItemKeyMapper.h"

namespace Corvane::Falvora::Services {

void ReportMissingItem(int key);

/// The items of one kind: finds their definitions by key and makes item models of them. Models that nobody owns
/// ("default") have the id -1, empty slots and no upgrades, unless something else is said. Where a key has no
/// definition, there is no model: this is logged.
template <class Definition>
class ItemTable : public Initializable {
public:
    using DefinitionRef = std::shared_ptr<const Definition>;

    /// None if there is no such item.
    DefinitionRef GetStaticData(int key) const {
        const DefinitionRef* found = Definitions().Find(key);
        return found ? *found : nullptr;
    }

    /// Registers the keys.
    void Initialize() override {
        for (auto& [key, definition] : Definitions()) {
            _mapper.RegisterItem(_tableId, key);
            OnRegistered(definition);
        }
        SetInitialized();
    }

protected:
    static constexpr int DefaultItemId = -1;
    using Table = IStaticDataAccessor::Table<Definition>;

    ItemTable(IStaticDataAccessor& staticData, const Table& (IStaticDataAccessor::*definitions)() const,
              ItemKeyMapper& mapper, TableId tableId)
        : _staticData(staticData), _mapper(mapper), _definitions(definitions), _tableId(tableId) {}

    /// For what else a table wants to know of each definition.
    virtual void OnRegistered(const DefinitionRef&) {}

    const Table& Definitions() const { return (_staticData.*_definitions)(); }

    /// Of the item that the state belongs to.
    template <class Model, class State, class... Sets>
    std::shared_ptr<Model> MakeItem(std::shared_ptr<State> state, Sets... sets) const {
        if (!state) return nullptr;
        DefinitionRef definition = GetStaticData(state->Key);
        if (!definition) {
            ReportMissingItem(state->Key);
            return nullptr;
        }
        return std::make_shared<Model>(std::move(definition), std::move(state), std::move(sets)...);
    }
    template <class State>
    std::shared_ptr<State> MakeState(int key, int id = DefaultItemId) const {
        DefinitionRef definition = GetStaticData(key);
        if (!definition) ReportMissingItem(key);
        return State::DefaultSetup(std::move(definition), id);
    }

    IStaticDataAccessor& _staticData;
    ItemKeyMapper& _mapper;

private:
    const Table& (IStaticDataAccessor::*_definitions)() const;
    TableId _tableId;
};

}  // namespace Corvane::Falvora::Services
