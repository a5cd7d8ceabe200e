namespace Korvo.Engine;

using System.ComponentModel;

/// <summary>Names a sound event in a table, a template or a configuration asset. Written there as plain text.</summary>
[TypeConverter(typeof(Text))]
public readonly record struct EventReference(string Path)
{
    public bool IsNull => string.IsNullOrEmpty(Path);

    public override string ToString() => Path ?? "";

    sealed class Text() : TextConverter<EventReference>(text => new(text));
}
