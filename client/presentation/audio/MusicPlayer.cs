namespace Korvo.Audio;

using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>Plays the music of the place where the player is.</summary>
public sealed class MusicPlayer(AudioConfig config)
{
    public enum Parameter
    {
        City = 0,
        Fight = 1,
        Map = 2,
        Off = 3,
    }

    Sound _cityInstance = Mixer.Create(config.CityMusicEvent);
    Sound _battleInstance = Mixer.Create(config.BattleMusicEvent);
    Sound _mapInstance = Mixer.Create(config.MapMusicEvent);
    Sound _cityMuteSnapInstance = Mixer.Create(config.CityMuteSnapEvent);
    Parameter _oldLocation = Parameter.City;

    /// <summary>The map was opened from the city.</summary>
    bool _fromCity;

    public void SetMusic(Parameter location)
    {
        // A map that is opened twice is still the one from the city.
        _fromCity = location == Parameter.Map && (_oldLocation == Parameter.City || _fromCity);
        switch (location)
        {
            case Parameter.City:
                Stop(_mapInstance, _battleInstance, _cityMuteSnapInstance);
                Start(ref _cityInstance, config.CityMusicEvent);
                break;
            case Parameter.Fight:
                Stop(_cityInstance, _mapInstance, _cityMuteSnapInstance);
                Start(ref _battleInstance, config.BattleMusicEvent);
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

    /// <summary>Brings the city's music back; a map opened from elsewhere leaves the music to the next scene.</summary>
    public void OnHideMap()
    {
        if (_fromCity)
            SetMusic(Parameter.City);
    }

    public void Cleanup()
    {
        _cityInstance?.Release();
        _battleInstance?.Release();
        _mapInstance?.Release();
        _cityMuteSnapInstance?.Release();
    }

    /// <summary>Music whose bank came late, or came anew, gets its instance now.</summary>
    static void Start(ref Sound instance, EventReference music)
    {
        if (instance is not { IsValid: true })
            instance = Mixer.Create(music);
        instance?.Start();
    }

    static void Stop(params ReadOnlySpan<Sound> instances)
    {
        foreach (var instance in instances)
            instance?.Stop(fade: true);
    }
}
