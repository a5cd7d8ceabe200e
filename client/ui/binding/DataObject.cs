namespace Korvo.UI;

using System.ComponentModel;
using Korvo.Engine;

/// <summary>The data name of a value, as a template sets it.</summary>
[TypeConverter(typeof(Text))]
public sealed class DataObject
{
    public string Data = "";

    public override string ToString() => Data;

    // Templates write "@" in front of data names.
    sealed class Text()
        : TextConverter<DataObject>(text =>
            text.Contains(' ')
                ? throw new FormatException($"\"{text}\" should be a path without a format")
                : new() { Data = text.TrimStart('@') }
        );
}
