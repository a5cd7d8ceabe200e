namespace Korvo.Engine;

using System.Collections;
using System.ComponentModel;
using System.Globalization;
using System.Numerics;

/// <summary>Parses the text of an attribute to the type of the member that it sets.</summary>
static class ValueParser
{
    public static object Parse(string text, Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
            return text;
        if (type == typeof(bool))
            return text switch
            {
                "true" or "yes" => true,
                "false" or "no" => false,
                _ => throw CreateFormatException(text, "yes or no"),
            };
        if (type.IsEnum)
            return Enum.TryParse(type, text.Replace("-", ""), ignoreCase: true, out var value)
                ? value
                : throw CreateFormatException(text, "one of " + string.Join(", ", Enum.GetNames(type)));
        if (type == typeof(Vector2))
            return ParseNumbers(text, 2) is [var x, var y] ? new Vector2(x, y) : default;
        if (type == typeof(Vector3))
            return ParseNumbers(text, 3) is [var x, var y, var z] ? new Vector3(x, y, z) : default;
        if (type == typeof(Margins))
            return ParseMargins(text);
        if (FindItemType(type) is { } item)
        {
            var parts = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
            return CreateList(type, [.. parts.Select(part => Parse(part, item))]);
        }

        var converter = TypeDescriptor.GetConverter(type);
        if (!converter.CanConvertFrom(typeof(string)))
            throw new FormatException($"Text cannot be converted to {type.Name}.");
        try
        {
            return converter.ConvertFromString(context: null, CultureInfo.InvariantCulture, text);
        }
        catch (Exception e) when (e is not FormatException)
        {
            throw new FormatException((e.InnerException ?? e).Message);
        }
    }

    static FormatException CreateFormatException(string text, string expected) =>
        new($"\"{text}\" should be {expected}.");

    static float[] ParseNumbers(string text, int count)
    {
        var parts = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length == 1)
            parts = [.. Enumerable.Repeat(parts[0], count)];

        var numbers = new float[count];
        bool isValid = parts.Length == count;
        for (int i = 0; i < count && isValid; i++)
            isValid = float.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i]);
        return isValid ? numbers : throw CreateFormatException(text, $"one or {count} numbers");
    }

    // Reads "left top right bottom", or two numbers: one for the sides, one for top and bottom.
    static Margins ParseMargins(string text)
    {
        if (text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var sides, var ends])
            text = $"{sides} {ends} {sides} {ends}";
        var numbers = ParseNumbers(text, 4);
        return new(Left: numbers[0], Top: numbers[1], Right: numbers[2], Bottom: numbers[3]);
    }

    /// <summary>Returns the type of a list's items, or null if the type is not a list.</summary>
    public static Type FindItemType(Type type)
    {
        if (type.IsArray)
            return type.GetElementType();
        bool isList = type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);
        return isList ? type.GetGenericArguments()[0] : null;
    }

    public static object CreateList(Type type, IReadOnlyList<object> items)
    {
        var array = Array.CreateInstance(FindItemType(type), items.Count);
        for (int i = 0; i < items.Count; i++)
            array.SetValue(items[i], i);
        if (type.IsArray)
            return array;
        return Activator.CreateInstance(type, args: [array]); // The constructor of List<T> copies the array.
    }
}
