namespace Korvo.UI;

using Korvo.App;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>Shows an image that is different in each language.</summary>
[Unused]
public sealed class LocalizedImageComponent : ImageComponent
{
    string _spriteId = "";
    ClientSettingsController _settings;
    SpecialReactiveProperty<ClientConfigs> _configs;

    [Inject]
    void Construct(ClientSettingsController settings, SpecialReactiveProperty<ClientConfigs> configs)
    {
        _settings = settings;
        _configs = configs;
    }

    protected override void OnEnabled()
    {
        ShowLocalized();
        base.OnEnabled();
    }

    /// <summary>Ignores the value: the image depends only on the language.</summary>
    public override void SetOutput(object value) => ShowLocalized();

    void ShowLocalized()
    {
        var language = Localization.GetLanguageByIndex(_settings.GetValue(ClientSettingType.Language));
        ShowPicture(_configs.Value?.LocalizedSpriteConfig?.GetSprite(_spriteId, language));
    }
}
