namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Hides its object in some languages, or in all but some. It decides once, when it is created.</summary>
[Unused]
public sealed class UiLocalizationViewComponent : Component
{
    [Authored("platform"), Optional]
    public UiPlatformViewComponent UiPlatformViewComponent;

    /// <summary>The languages in which the object is seen; an empty list means all.</summary>
    [Authored("languages")]
    public List<DeviceLanguage> LocalizationAvailable = [];

    [Authored("notIn")]
    public List<DeviceLanguage> LocalizationNotAvailable = [];

    protected override void Created()
    {
        var language = Localization.CurrentLanguage.Language;
        Object.SetActive(
            (!UiPlatformViewComponent || UiPlatformViewComponent.GetAvailable())
                && (LocalizationAvailable.Count == 0 || LocalizationAvailable.Contains(language))
                && !LocalizationNotAvailable.Contains(language)
        );
    }
}
