namespace Korvo.Engine;

using System.ComponentModel;

/// <summary>
/// A view as nodes name it: "Name", "Category/Name" or, if it may leave with its animation while a covering screen
/// appears, "early:Name".
/// </summary>
[TypeConverter(typeof(Converter))]
public sealed record ViewRef(string Category, string Name, bool SafetyHide)
{
    const string Early = "early:";

    public static ViewRef Parse(string text)
    {
        bool early = text.StartsWith(Early, StringComparison.Ordinal);
        if (early)
            text = text[Early.Length..];
        int slash = text.IndexOf('/');
        return new(slash < 0 ? "" : text[..slash], text[(slash + 1)..], early);
    }

    public override string ToString() => (SafetyHide ? Early : "") + (Category == "" ? "" : Category + "/") + Name;

    sealed class Converter() : TextConverter<ViewRef>(Parse);
}
