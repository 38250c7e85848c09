/*
 * Declares the engine's classes by name alone, which is enough for pointers and references to
 * them. Code that calls their members or needs their size has to include the header that defines
 * them.
 */
#pragma once

/// The engine's classes, for headers that only refer to them.
namespace Kite {

class Animator;
class AudioSource;
class BoxCollider;
class Button;
class Camera;
class Canvas;
class CanvasGroup;
class CircleGraphic;
class Collider;
class Graphic;
class Image;
class Input;
class LensFlare;
class Light;
class LineGraphic;
struct Material;
class MeshRenderer;
class PanelTween;
class ParticleSystem;
class PostProcess;
class RawImage;
class Rect;
class RigidBody;
class ScrollView;
class Slider;
class SoundClip;
class SoundMixer;
class SplinePath;
class TcpSocket;
class Template;
class Text;
class Toggle;
class ToggleGroup;
struct Touch;
class UdpSocket;
class UserInterface;

}  // namespace Kite
