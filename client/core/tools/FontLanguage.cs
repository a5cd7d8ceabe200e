namespace Korvo.Tools;

/// <summary>
/// The languages for which the font table can name fonts of their own; numbered like <see cref="Core.DeviceLanguage"/>.
/// </summary>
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
