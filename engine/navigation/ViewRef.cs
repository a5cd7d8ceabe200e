namespace Korvo.Engine;

using System.ComponentModel;

/// <summary>
/// A reference from a node to a view: "Name" or "Category/Name". With the prefix "early:", the view fades out while a
/// screen that covers the window opens. Otherwise it stays until that screen is complete.
/// </summary>
[TypeConverter(typeof(Converter))]
public sealed record ViewRef(string Category, string Name, bool SafetyHide)
{
    const string Early = "early:";

    /// <summary>Parses a text such as "early:Category/Name".</summary>
    public static ViewRef Parse(string text)
    {
        bool hidesEarly = text.StartsWith(Early, StringComparison.Ordinal);
        if (hidesEarly)
            text = text[Early.Length..];

        int slash = text.IndexOf('/');
        string category = slash < 0 ? "" : text[..slash];
        string name = text[(slash + 1)..];
        return new(category, name, hidesEarly);
    }

    public override string ToString() => (SafetyHide ? Early : "") + (Category == "" ? "" : Category + "/") + Name;

    sealed class Converter() : TextConverter<ViewRef>(Parse);
}
