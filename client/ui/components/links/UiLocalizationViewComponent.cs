namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;

/// <summary>
/// Shows its object only in certain languages. The language is checked once, when the object is created.
/// </summary>
[Unused]
public sealed class UiLocalizationViewComponent : Component
{
    [Authored("platform"), Optional]
    public UiPlatformViewComponent UiPlatformViewComponent;

    /// <summary>The languages in which the object is visible; if this is empty, all of them.</summary>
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
