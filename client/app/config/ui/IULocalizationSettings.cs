namespace Korvo.Settings;

using Korvo.Core;

/// <summary>For whom a link to one of the game's pages is shown. An empty list allows every language.</summary>
public sealed class IULocalizationSettings
{
    public string ID;
    public List<DeviceLanguage> LocalizationAvailable = [];
    public List<DeviceLanguage> LocalizationNotAvailable = [];
    public List<string> PlatformAvailible = [];
}
