namespace Korvo.Settings;

using Korvo.Core;

/// <summary>The languages and platforms for which a link is shown. An empty list allows all.</summary>
public sealed class IULocalizationSettings
{
    public string ID;
    public List<DeviceLanguage> LocalizationAvailable = [];
    public List<DeviceLanguage> LocalizationNotAvailable = [];
    public List<string> PlatformAvailible = [];
}
