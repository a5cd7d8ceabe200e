namespace Korvo.Engine;

using System.ComponentModel;

/// <summary>The name of a sound event. Tables, templates and configuration assets write it as plain text.</summary>
[TypeConverter(typeof(Text))]
public readonly record struct EventReference(string Path)
{
    public bool IsNull => string.IsNullOrEmpty(Path);

    public override string ToString() => Path ?? "";

    sealed class Text() : TextConverter<EventReference>(text => new(text));
}
