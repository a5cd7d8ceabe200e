/*
 * Turns authored text into a boxed value of a requested type, trying the types with their own
 * syntax first and leaving the rest to the type's TypeConverter. Lists are split and each part
 * goes through Parse again, then CreateList assembles the result; ListValue also calls CreateList
 * to build a list for each template instance. Text that does not fit ends in a FormatException
 * whose message says what was expected or what the converter reported. No state is kept between
 * calls.
 */
namespace Korvo.Engine;

using System.Collections;
using System.ComponentModel;
using System.Globalization;
using System.Numerics;

/// <summary>Parses the text of an attribute to the type of the member that it sets.</summary>
static class ValueParser
{
    /// <param name="type">Can be a list, but not of vectors, because their numbers have the same separators.</param>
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
        {
            // Empty text is not caught here but fails in TryParse. Hyphens are dropped and case is
            // ignored, so "top-left" matches a member TopLeft, while "-1" and "3" are rejected.
            bool isNumber = text is [var first, ..] && !char.IsLetter(first); // TryParse would accept any number.
            return !isNumber && Enum.TryParse(type, text.Replace("-", ""), ignoreCase: true, out var value)
                ? value
                : throw CreateFormatException(text, "one of " + string.Join(", ", Enum.GetNames(type)));
        }
        // A null from ParseNumbers matches no list pattern, so bad numbers and a wrong count reach
        // the same error.
        if (type == typeof(Vector2))
            return ParseNumbers(text) switch
            {
                [var both] => new Vector2(both),
                [var x, var y] => new Vector2(x, y),
                _ => throw CreateFormatException(text, "1 or 2 numbers"),
            };
        if (type == typeof(Vector3))
            return ParseNumbers(text) switch
            {
                [var all] => new Vector3(all),
                [var x, var y, var z] => new Vector3(x, y, z),
                _ => throw CreateFormatException(text, "1 or 3 numbers"),
            };
        // With two numbers, "4 8" gives 4 left and right, 8 top and bottom.
        if (type == typeof(Margins))
            return ParseNumbers(text) switch
            {
                [var all] => new Margins(all),
                [var sides, var ends] => new Margins(Left: sides, Top: ends, Right: sides, Bottom: ends),
                [var left, var top, var right, var bottom] => new Margins(
                    Left: left,
                    Top: top,
                    Right: right,
                    Bottom: bottom
                ),
                _ => throw CreateFormatException(text, "1, 2 or 4 numbers"),
            };
        // Empty text gives an empty list, and one invalid item fails the whole list. Strings in a
        // list cannot contain spaces or commas, because both separate items.
        if (FindItemType(type) is { } item)
            return CreateList(type, [.. SplitList(text).Select(part => Parse(part, item))]);

        var converter = TypeDescriptor.GetConverter(type);
        if (!converter.CanConvertFrom(typeof(string)))
            throw new FormatException($"Text cannot be converted to {type.Name}.");
        try
        {
            return converter.ConvertFromString(context: null, CultureInfo.InvariantCulture, text);
        }
        catch (Exception e) when (e is not FormatException)
        {
            throw new FormatException((e.InnerException ?? e).Message); // The inner one, if any, says more.
        }
    }

    static FormatException CreateFormatException(string text, string expected) =>
        new($"\"{text}\" should be {expected}.");

    /// <summary>
    /// Dropping empty entries makes "1, 2", "1,2" and "1 2" equal.
    /// </summary>
    static string[] SplitList(string text) => text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Returns null if any part of the text is not a number.</summary>
    static float[] ParseNumbers(string text)
    {
        var parts = SplitList(text);
        var numbers = new float[parts.Length];
        for (int i = 0; i < parts.Length; i++)
        {
            // The invariant culture keeps "0.5" readable on systems with a decimal comma.
            if (!float.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i]))
                return null;
        }
        return numbers;
    }

    /// <summary>Returns the type of a list's items, or null if the type is not a list.</summary>
    public static Type FindItemType(Type type)
    {
        if (type.IsArray)
            return type.GetElementType();
        // Only List<T> itself counts; interfaces and derived classes give null, so Parse hands
        // them to a converter.
        bool isList = type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);
        return isList ? type.GetGenericArguments()[0] : null;
    }

    public static object CreateList(Type type, IReadOnlyList<object> items)
    {
        // The type must be one that FindItemType accepts. The array needs the exact item type to
        // fit the constructor of List<T> below.
        var array = Array.CreateInstance(FindItemType(type), items.Count);
        for (int i = 0; i < items.Count; i++)
            array.SetValue(items[i], i);
        if (type.IsArray)
            return array;
        return Activator.CreateInstance(type, args: [array]); // The constructor of List<T> copies the array.
    }
}
