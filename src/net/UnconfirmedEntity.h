#pragma once

#include <algorithm>
#include <vector>

#include "net/TaurelEntity.h"

namespace Corvane::Falvora::Battle {

/// An entity that the server was asked to announce, and how its answer will be known: it repeats the request.
class UnconfirmedEntity {
public:
    UnconfirmedEntity(TaurelEntity& entity, const Taurel::MessageBuffer& emitMessage)
        : _fingerprint(emitMessage.Written().begin(), emitMessage.Written().end()), _entity(&entity) {}

    bool CompareFingerprint(const Taurel::MessageBuffer& emittedMessage) const {
        constexpr std::size_t start = Taurel::ProtocolOffsets::EMITTED_INIT_DATA_LENGTH_INDEX;
        auto written = emittedMessage.Written();
        return written.size() >= start + _fingerprint.size() &&
               std::ranges::equal(_fingerprint, written.subspan(start, _fingerprint.size()));
    }
    const Ref<TaurelEntity>& Entity() const { return _entity; }

private:
    std::vector<std::uint8_t> _fingerprint;
    Ref<TaurelEntity> _entity;
};

}  // namespace Corvane::Falvora::Battle
