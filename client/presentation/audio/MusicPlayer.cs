namespace Korvo.Audio;

using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>Plays the music for the city, the map and battles.</summary>
public sealed class MusicPlayer(AudioConfig config)
{
    /// <summary>The place whose music is played.</summary>
    public enum Parameter
    {
        City = 0,
        Fight = 1,
        Map = 2,
        Off = 3,
    }

    Sound _cityInstance = Mixer.CreateSound(config.CityMusicEvent);
    Sound _battleInstance;
    Sound _mapInstance = Mixer.CreateSound(config.MapMusicEvent);

    /// <summary>
    /// Mutes the city while the map is open. <see cref="CitySoundsControl"/> has a separate instance for other screens.
    /// </summary>
    Sound _cityMuteSnapInstance = Mixer.CreateSound(config.CityMuteSnapEvent);

    /// <summary>The place whose music was started last.</summary>
    Parameter _oldLocation = Parameter.City;

    /// <summary>
    /// The battle music, by event. The instances are kept, because a stopped track continues from the same position.
    /// </summary>
    readonly Dictionary<EventReference, Sound> _battleMusic = [];

    /// <summary>Whether the map was last opened from the city.</summary>
    bool _fromCity;

    /// <param name="piece">The music for this battle. If it is not set, the default battle music is played.</param>
    public void SetMusic(Parameter location, EventReference piece = default)
    {
        if (location == Parameter.Map && _oldLocation != Parameter.Map)
            _fromCity = _oldLocation == Parameter.City;

        switch (location)
        {
            case Parameter.City:
                Stop(_mapInstance, _battleInstance, _cityMuteSnapInstance);
                Start(ref _cityInstance, config.CityMusicEvent);
                break;
            case Parameter.Fight:
                Stop(_cityInstance, _mapInstance, _cityMuteSnapInstance);
                StartBattle(piece.IsNull ? config.BattleMusicEvent : piece);
                break;
            case Parameter.Map:
                Stop(_battleInstance, _cityInstance);
                Start(ref _cityMuteSnapInstance, config.CityMuteSnapEvent);
                Start(ref _mapInstance, config.MapMusicEvent);
                break;
            case Parameter.Off:
                Stop(_cityInstance, _battleInstance, _mapInstance, _cityMuteSnapInstance);
                break;
        }

        _oldLocation = location;
    }

    /// <summary>
    /// Plays the city's music again. If the map was opened from elsewhere, the next scene selects the music.
    /// </summary>
    public void OnHideMap()
    {
        if (_oldLocation == Parameter.Map && _fromCity)
            SetMusic(Parameter.City);
    }

    public void Cleanup()
    {
        _cityInstance?.Release();
        foreach (var piece in _battleMusic.Values)
            piece?.Release();
        _mapInstance?.Release();
        _cityMuteSnapInstance?.Release();
    }

    void StartBattle(EventReference music)
    {
        var piece = _battleMusic.GetValueOrDefault(music);
        if (piece != _battleInstance)
            Stop(_battleInstance);
        Start(ref piece, music);
        _battleMusic[music] = piece;
        _battleInstance = piece;
    }

    /// <summary>Starts the music. Creates the instance if the bank was loaded late, or loaded again.</summary>
    static void Start(ref Sound instance, EventReference music)
    {
        if (instance is not { IsValid: true })
            instance = Mixer.CreateSound(music);
        instance?.Start();
    }

    static void Stop(params ReadOnlySpan<Sound> instances)
    {
        foreach (var instance in instances)
            instance?.Stop(fade: true);
    }
}
