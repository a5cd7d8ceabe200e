namespace Korvo.Engine;

using System.ComponentModel;
using System.Globalization;

/// <summary>
/// Lets tables and templates write a value as plain text. A type derives its own and names it in a [TypeConverter].
/// </summary>
public abstract class TextConverter<T>(Func<string, T> parse) : TypeConverter
{
    public override bool CanConvertFrom(ITypeDescriptorContext context, Type source) => source == typeof(string);

    public override bool CanConvertTo(ITypeDescriptorContext context, Type target) => target == typeof(string);

    public override object ConvertFrom(ITypeDescriptorContext context, CultureInfo culture, object value) =>
        parse((string)value);

    public override object ConvertTo(ITypeDescriptorContext context, CultureInfo culture, object value, Type target) =>
        value?.ToString();
}

/// <summary>A text names something that is missing, and this stands in for it.</summary>
public sealed class MissingException(string message, object standIn) : FormatException(message)
{
    public object StandIn => standIn;
}
