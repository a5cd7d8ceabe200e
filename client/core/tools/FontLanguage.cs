namespace Korvo.Tools;

/// <summary>The languages that can have their own fonts. The numbers are those of DeviceLanguage.</summary>
public enum FontLanguage
{
    Chinese = 6,
    English = 10,
    French = 14,
    German = 15,
    Korean = 23,
    Polish = 27,
    Portuguese = 28,
    Russian = 30,
    Spanish = 34,
}
