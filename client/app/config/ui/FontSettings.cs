namespace Korvo.Settings;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.Tools;

/// <summary>The fonts of the UI, and their replacements in some languages.</summary>
public sealed class FontSettings
{
    public List<FontData> FontDatas = [];
    bool _isInited;
    int _idGenerator;

    /// <summary>Assigns ids to the fonts. They are only valid until the program ends.</summary>
    public void Init()
    {
        if (_isInited)
            return;
        _isInited = true;
        EngineConsole.Write("FOMNT FontSettings init");
        foreach (var font in FontDatas)
            font.FontID = _idGenerator++;
    }

    public bool TyrGetFontID(string name, out int fontId)
    {
        Init();
        fontId = FontDatas.Find(font => font.FontName == name)?.FontID ?? -1;
        return fontId >= 0;
    }

    public bool TryGetFont(int fontId, out FontData fontData)
    {
        Init();
        fontData = FontDatas.Find(font => font.FontID == fontId);
        return fontData != null;
    }
}

public sealed class FontData
{
    public int FontID;

    [Unused]
    public ContentReference FontReference;
    public string FontName;
    public List<LanguageOverrides> LanguageOverrides = [];

    public bool GetLanguage(FontLanguage language, out LanguageOverrides found)
    {
        found = LanguageOverrides.Find(x => x.Language == language);
        return found != null;
    }
}

/// <summary>The replacement of a font in one language.</summary>
public sealed class LanguageOverrides
{
    public FontLanguage Language;
    public string FontName;
    public float RelativeScale;
    public ContentReference FontReference;
}
