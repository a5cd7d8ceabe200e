namespace Korvo.UI.LocalizationCompoponents;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Settings;
using Korvo.Tools;

/// <summary>
/// Sets the text of a label. All parts of the interface use this component for that. If it has a font table, the label
/// uses the table's font for the player's language. Letters that a font lacks always come from the system's fonts.
/// </summary>
public class UniversalTextComponent : Component
{
    /// <summary>A second label with the same text. It always keeps its font.</summary>
    [Unused, Optional]
    Label _text;

    /// <summary>The label that templates set.</summary>
    [Authored]
    Label _richText;

    [Unused]
    ActionList _actionAfterSet;
    FontSettings FontSettings;

    FontAsset _originalFont;
    int _fontId = -1;
    bool _isOriginalFontFindedInDatabase;
    bool _isSubscribed;
    ClientSettingsController _clientSettingsController;
    FontManager _fontManager;
    GameMessenger _gameMessenger;

    // The parameters are optional, because labels without a font table do not need them.
    [Inject]
    void Construct(
        ClientSettingsController clientSettingsController = null,
        FontManager fontManager = null,
        GameMessenger gameMessenger = null
    )
    {
        _clientSettingsController = clientSettingsController;
        _fontManager = fontManager;
        _gameMessenger = gameMessenger;
    }

    /// <summary>Always null so far. Use <see cref="RichText"/>.</summary>
    [Unused]
    public Label Text => _text;

    /// <summary>
    /// By default the label on the same object. It is looked up on demand, because the text of a hidden object can be
    /// set before the object is created.
    /// </summary>
    public Label RichText
    {
        get
        {
            if (_text is null)
                _richText ??= GetComponent<Label>();
            return _richText;
        }
    }
    public bool IsHasFontSettings => FontSettings != null;

    protected override void Created() => ApplyFontSettings();

    protected override void Destroyed()
    {
        if (!_isSubscribed)
            return;
        _gameMessenger.Unsubscribe<LocalizationUpdateSignal>(OnLocalizationUpdate);
        _clientSettingsController.Inited -= ChangeFont;
    }

    public virtual void SetText(string value)
    {
        if (!_text && !RichText)
        {
            VantorLog.LogError(LogCategory.UI, $"Both text component is null. Object name {Name}.");
            return;
        }
        if (_text)
            _text.Text = value;
        if (RichText)
            RichText.Text = value;
        _actionAfterSet?.Invoke();
    }

    [Unused]
    public string GetText() => GetTextComponent()?.Text ?? "";

    public Label GetTextComponent() => RichText.OrNull() ?? _text.OrNull();

    public void SetColor(Color color)
    {
        if (_text)
            _text.Color = color;
        if (RichText)
            RichText.Color = color;
    }

    // ---- the font of the language ----

    public void SetFontSettings(FontSettings fontSettings)
    {
        FontSettings = fontSettings;
        ApplyFontSettings();
    }

    void ApplyFontSettings()
    {
        // The label may show the font of another language, but the table is searched for the original one.
        if (_isOriginalFontFindedInDatabase)
            ShowFont(_originalFont, scale: 1);
        DetectOriginalFont();
        if (!_isOriginalFontFindedInDatabase)
            return;

        if (!_isSubscribed)
        {
            _isSubscribed = true;
            _gameMessenger.Subscribe<LocalizationUpdateSignal>(OnLocalizationUpdate);
            _clientSettingsController.Inited += ChangeFont;
        }
        ChangeFont();
    }

    void DetectOriginalFont()
    {
        _isOriginalFontFindedInDatabase =
            IsHasFontSettings && RichText && FontSettings.TyrGetFontID(RichText.FontName, out _fontId);
        if (_isOriginalFontFindedInDatabase)
            _originalFont = RichText.Font;
    }

    void OnLocalizationUpdate(LocalizationUpdateSignal signal) => ChangeFont();

    // Selects the font again, because the language may have changed while the font was loading.
    void OnFontLoaded(FontAssetData fontAsset) => ChangeFont();

    void ChangeFont()
    {
        if (!IsAlive || !_isOriginalFontFindedInDatabase || !_clientSettingsController.IsInited)
            return;

        var language = (FontLanguage)_clientSettingsController.CurrentLocalization; // The numbers are the same.
        var replacement = FindReplacement(language);
        if (replacement == null)
        {
            ShowFont(_originalFont, scale: 1);
            return;
        }

        var font = LoadFont(language, replacement);
        if (!font.IsLoaded)
            font.FontLoaded += OnFontLoaded;
        else if (font.Font != null)
            ShowFont(font.Font, font.ConfigData.RelativeScale);
    }

    /// <summary>
    /// Returns null if the language uses the original font. English always does, even if the table has an entry for it.
    /// </summary>
    LanguageOverrides FindReplacement(FontLanguage language)
    {
        if (language == FontLanguage.English || !FontSettings.TryGetFont(_fontId, out var entry))
            return null;

        entry.GetLanguage(language, out var replacement);
        return replacement;
    }

    /// <summary>Loads the font for a language, once for all labels.</summary>
    FontAssetData LoadFont(FontLanguage language, LanguageOverrides replacement)
    {
        if (!_fontManager.LoadedFonts.TryGetValue(language, out var fonts))
        {
            fonts = new() { Language = language };
            _fontManager.LoadedFonts[language] = fonts;
        }
        if (fonts.LoadedData.TryGetValue(_fontId, out var requestedFont))
            return requestedFont;

        var task = ResourceManager.Instance.Load<FontAsset>(replacement.FontReference);
        var font = new FontAssetData { ConfigData = replacement, FontLoadTask = task };
        fonts.LoadedData[_fontId] = font;
        task.OnLoadComplete += _ =>
        {
            font.IsLoaded = true;
            font.Font = task.Handle.Result;
            Faults.InvokeHandlers(font.FontLoaded, font, replacement.FontName);
            font.FontLoaded = null;
        };
        return font;
    }

    void ShowFont(FontAsset font, float scale)
    {
        if (RichText)
        {
            RichText.Font = font;
            RichText.FontScale = scale > 0 ? scale : 1;
        }
    }
}
