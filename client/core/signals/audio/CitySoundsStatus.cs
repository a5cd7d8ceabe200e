namespace Korvo.Core.Signals;

/// <summary>How much of the city is heard under a screen.</summary>
public enum CitySoundsStatus
{
    Normal = 0,
    Duck = 1,
    Mute = 2,

    /// <summary>As under the screen before.</summary>
    NotAffect = 3,
    Forge = 4,
}
