namespace Korvo.Core.DataProvider;

using System.Collections;
using System.Globalization;
using Korvo.Logging;

/// <summary>
/// Reads a value by a text path. Each step is the name of a member, or the key of an element in a list or dictionary. A
/// step in parentheses, such as "(RuneItem)", only documents the type and is ignored.
/// </summary>
public static class DataParserService
{
    public const char PATH_SEPARATOR = '.';

    static readonly Dictionary<Type, MembersCache> _membersCache = [];
    static readonly Dictionary<string, string[]> PathSplitCahce = [];

    /// <summary>
    /// Reads the value at the end of a path. Returns null if a step leads to nothing, and the path itself if the object
    /// is null.
    /// </summary>
    public static object GetData(object obj, string path)
    {
        if (string.IsNullOrEmpty(path))
        {
            VantorLog.LogError(LogCategory.DATA_VIEW, "Path is empty");
            return path;
        }
        if (obj == null)
        {
            VantorLog.LogError(LogCategory.DATA_VIEW, "Object is null");
            return path;
        }

        foreach (string segment in Split(path))
        {
            obj = Step(obj, segment);
            if (obj == null)
                break;
        }
        return obj;
    }

    /// <summary>Reads a value, and converts between numbers and texts if necessary.</summary>
    /// <exception cref="InvalidCastException">The value cannot be converted to this type.</exception>
    public static T GetData<T>(object obj, string path)
    {
        object found = GetData(obj, path);
        if (found is T value)
            return value;

        bool canBeNull = default(T) == null;
        if (found == null && canBeNull)
            return default;

        var type = Nullable.GetUnderlyingType(typeof(T)) ?? typeof(T);
        try
        {
            return (T)Convert.ChangeType(found, type, CultureInfo.InvariantCulture);
        }
        catch (Exception e) when (e is InvalidCastException or FormatException or OverflowException)
        {
            // There is no description only if a value of another type was found.
            string problem = DescribeProblem(obj, path) ?? $"{found.GetType().Name} is not {typeof(T).Name}";
            throw new InvalidCastException($"\"{path}\": {problem}", e);
        }
    }

    /// <summary>Describes which step of a path fails and why. Returns null if the path leads to a value.</summary>
    public static string DescribeProblem(object obj, string path)
    {
        if (obj == null)
            return "the object is null";
        if (string.IsNullOrEmpty(path))
            return "the path is empty";

        var failedStep = FindFailedStep(obj, path);
        if (failedStep == null)
            return null;

        var (owner, segment) = failedStep.Value;
        if (HasElements(owner))
            return $"{owner.GetType().Name} has no element \"{segment}\"";
        return IsMember(owner, segment)
            ? $"{owner.GetType().Name}.{segment} is null"
            : $"{owner.GetType().Name} has no member \"{segment}\"";
    }

    /// <summary>Whether the path contains an unknown member. Such a path can never lead to a value.</summary>
    public static bool IsInvalidPath(object obj, string path)
    {
        if (obj == null || string.IsNullOrEmpty(path))
            return false;

        var failedStep = FindFailedStep(obj, path);
        if (failedStep == null)
            return false;

        var (owner, segment) = failedStep.Value;
        return !HasElements(owner) && !IsMember(owner, segment);
    }

    /// <summary>The first step that leads to nothing, and the object on which it fails.</summary>
    static (object Owner, string Segment)? FindFailedStep(object obj, string path)
    {
        foreach (string segment in Split(path))
        {
            object next = Step(obj, segment);
            if (next == null)
                return (obj, segment);
            obj = next;
        }
        return null;
    }

    static bool HasElements(object obj) => Members(obj).IsList || obj is IDictionary;

    static bool IsMember(object obj, string segment) => Members(obj).FindReader(segment) != null;

    /// <summary>The name of the member that is the key of this class, or an empty text.</summary>
    [Unused]
    public static string FindMemberWithKeyAttribute(object obj) => Members(obj).Key;

    static object Step(object obj, string segment)
    {
        // A type such as "(RuneItem)" only documents the path.
        bool isType = segment.StartsWith('(') && segment.EndsWith(')');
        if (isType)
            return obj;

        var members = Members(obj);
        if (members.IsList)
            return FindElement((IList)obj, segment);
        if (obj is IDictionary map)
            return FindEntry(map, segment);
        return members.FindReader(segment)?.Invoke(obj);
    }

    /// <summary>Finds an element by its key. The class of the first element defines which member is the key.</summary>
    static object FindElement(IList list, string segment)
    {
        string keyMember = null;
        Type lastType = null;
        Func<object, object> readKey = null;
        for (int i = 0; i < list.Count; i++)
        {
            object element = list[i];
            if (element == null)
                continue;

            // Finds the reader only if the type has changed, because most lists contain a single type.
            if (element.GetType() != lastType)
            {
                lastType = element.GetType();
                var members = Members(element);
                keyMember ??= members.Key; // only of the first element
                if (keyMember == "") // The class has no key.
                    return null;
                readKey = members.FindReader(keyMember);
            }

            if (readKey?.Invoke(element) is string text && text == segment)
                return element;
        }
        return null;
    }

    static object FindEntry(IDictionary map, string segment)
    {
        // The keys can have any type. A key of another type is simply not found.
        if (map[segment] is { } named)
            return named;

        bool isNumber = int.TryParse(segment, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number);
        if (isNumber && map[number] is { } numbered)
            return numbered;

        // The keys can also be objects of one type, with a member that identifies them.
        foreach (DictionaryEntry entry in map)
        {
            var members = Members(entry.Key);
            if (members.Key == "")
                return null;

            var readId = members.FindReader(members.Key);
            if (readId(entry.Key) is string id && id == segment)
                return entry.Value;
        }
        return null;
    }

    static MembersCache Members(object obj)
    {
        var type = obj.GetType();
        if (!_membersCache.TryGetValue(type, out var members))
        {
            members = new(type);
            _membersCache.Add(type, members);
        }
        return members;
    }

    static string[] Split(string path)
    {
        if (!PathSplitCahce.TryGetValue(path, out var segments))
        {
            segments = path.Split(PATH_SEPARATOR);
            PathSplitCahce.Add(path, segments);
        }
        return segments;
    }
}
