/*
 * Holds the banks and the sound events that belong to no single item or building, as plain data
 * without logic of its own.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>General sounds and music. Sounds of single items or buildings are in their own settings.</summary>
public sealed class AudioConfig
{
    /// <summary>
    /// Both arrays start empty instead of null, so a loop over them works even when no banks were
    /// configured.
    /// </summary>
    public string[] BattleBanks = [];
    public string[] CityBanks = [];

    /// <summary>
    /// The event references have no initializer, so one that is not configured keeps the default of
    /// its type.
    /// </summary>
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
