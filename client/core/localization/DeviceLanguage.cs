namespace Korvo.Core;

/// <summary>The languages of a device that the game distinguishes. The numbers follow the alphabetical order.</summary>
public enum DeviceLanguage
{
    Belarusian = 3,
    Chinese = 6,
    Czech = 7,
    English = 10,
    French = 14,
    German = 15,
    Italian = 21,
    Korean = 23,
    Polish = 27,
    Portuguese = 28,
    Russian = 30,
    Spanish = 34,
    Turkish = 37,
    Ukrainian = 38,
    Unknown = 42,
}
