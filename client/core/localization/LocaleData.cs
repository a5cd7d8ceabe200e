namespace Korvo.Core;

/// <summary>A table of texts in one language, as files and the localisation server hold it.</summary>
public sealed class LocaleData
{
    public List<LocaleValue> Dict = [];
}

/// <summary>One text and the key under which it is found.</summary>
public sealed class LocaleValue
{
    public string Key;
    public string Value;
}
