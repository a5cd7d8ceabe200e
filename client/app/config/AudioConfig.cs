namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The sounds that belong to the whole game rather than to one thing in it.</summary>
public sealed class AudioConfig
{
    public string[] BattleBanks = [];
    public string[] CityBanks = [];

    public EventReference CityMusicEvent;
    public EventReference BattleMusicEvent;
    public EventReference MapMusicEvent;

    public EventReference MusicDuckSnapEvent;
    public EventReference CityAmbientEvent;
    public EventReference CityDuckSnapEvent;
    public EventReference CityMuteSnapEvent;
    public EventReference CityForgeSnapEvent;

    public EventReference NormalKnob;
    public EventReference OpenClouds;
    public EventReference BaseStartCollectSoundEvent;
    public EventReference BaseEndCollectSoundEvent;

    public EventReference EnergyUpSoundEvent;
    public EventReference EnergyDownSoundEvent;

    public EventReference CollectPremiumSoundEvent;
}
