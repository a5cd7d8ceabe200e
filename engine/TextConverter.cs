namespace Korvo.Engine;

using System.ComponentModel;
using System.Globalization;

/// <summary>
/// Lets tables and templates store values of a type as plain text. Such a type derives its own converter and names it
/// in a [TypeConverter] attribute.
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

/// <summary>
/// Thrown if a text names an asset that does not exist. The code that reads the text can use <see cref="Fallback"/>
/// instead.
/// </summary>
public sealed class MissingAssetException(string message, object fallback) : FormatException(message)
{
    public object Fallback => fallback;
}
