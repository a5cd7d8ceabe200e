namespace Korvo.Audio;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>Plays a sound whenever its object appears, for news that the player should notice at once.</summary>
public sealed class SoundWhenShown : Component, IHaveSounds
{
    [Authored("plays")]
    EventReference _sound;
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    [Unused]
    public EventReference[] GetEvents() => [_sound];

    // The messenger is null if a tool shows this widget without the game.
    protected override void OnEnabled() => _gameMessenger?.RaiseEvent(new PlayAudioEventSignal(_sound, delay: 0));
}
