namespace Korvo.Core;

/// <summary>The texts of one language, in the format of the files and the localisation server.</summary>
public sealed class LocaleData
{
    public List<LocaleValue> Dict = [];
}

public sealed class LocaleValue
{
    public string Key;
    public string Value;
}
