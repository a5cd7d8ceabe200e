namespace Korvo.Core.Signals;

/// <summary>How much of the city is heard.</summary>
public enum CitySoundsStatus
{
    Normal = 0,
    Duck = 1,
    Mute = 2,
}
