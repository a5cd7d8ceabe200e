namespace Korvo.Core.Signals;

/// <summary>The volume of the city's sounds while a screen is open.</summary>
public enum CitySoundsStatus
{
    Normal = 0,
    Duck = 1,
    Mute = 2,

    /// <summary>Keeps the volume of the previous screen.</summary>
    NotAffect = 3,
    Forge = 4,
}
