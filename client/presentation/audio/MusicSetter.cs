namespace Korvo.Audio;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>Plays the music of a scene when it starts.</summary>
public sealed class MusicSetter : Component
{
    [Authored("music")]
    MusicPlayer.Parameter _musicType;
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    protected override void Started() => _gameMessenger.RaiseEvent(new SetMusicSignal(_musicType));
}
