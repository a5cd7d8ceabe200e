namespace Korvo.Audio;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>Is heard whenever its object comes into sight: news of which the player should know without reading.</summary>
public sealed class SoundWhenShown : Component, IHaveSounds
{
    [Authored("plays")]
    EventReference _sound;
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    [Unused]
    public EventReference[] GetEvents() => [_sound];

    // A widget that is shown alone has no services.
    protected override void OnEnabled() => _gameMessenger?.RaiseEvent(new PlayAudioEventSignal(_sound, 0));
}
