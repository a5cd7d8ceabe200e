namespace Korvo.Audio;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>
/// Plays the sounds of a location while its object is active. They replace the city's music, or are played together
/// with the battle music.
/// </summary>
public sealed class PlaceSounds : Component, IHaveSounds
{
    [Authored("sounds")]
    EventReference[] _sounds = [];

    [Authored("besideMusic")]
    bool _isBesideMusic;
    readonly List<AudioEventInstanceWrapper> _playing = [];
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    [Unused]
    public EventReference[] GetEvents() => _sounds;

    protected override void OnEnabled()
    {
        if (!_isBesideMusic)
            _gameMessenger.RaiseEvent(new SetMusicSignal(MusicPlayer.Parameter.Off));
        foreach (var sound in _sounds)
        {
            _gameMessenger.RaiseEvent(new PlayAudioEventSignal(sound, out var playing));
            _playing.Add(playing);
        }
    }

    protected override void OnDisabled()
    {
        foreach (var sound in _playing)
            sound.StopIfPlaying(immediate: false);
        _playing.Clear();
        if (!_isBesideMusic)
            _gameMessenger.RaiseEvent(new SetMusicSignal(MusicPlayer.Parameter.City));
    }
}
