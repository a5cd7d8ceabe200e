namespace Korvo.UI;

using System.ComponentModel;
using Korvo.Engine;

/// <summary>Names the value that a view shows.</summary>
[TypeConverter(typeof(Text))]
public sealed class DataObject
{
    public string Data = "";

    public override string ToString() => Data;

    // Templates write "@Name" wherever a value comes from data.
    sealed class Text()
        : TextConverter<DataObject>(text =>
            text.Contains(' ')
                ? throw new FormatException(
                    $"\"{text}\" is no path alone, and this shows no text that could have a format"
                )
                : new() { Data = text.TrimStart('@') }
        );
}
