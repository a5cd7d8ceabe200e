/*
 * Checks that the names written in authored content refer to something that exists. The
 * constructor indexes the authored values once, into messages sent and handled, object names,
 * places by template and windows by owner. FindMissing then splits a value into its parts, picks a
 * check by the part's type or the member's declared kind, and returns a description of each name
 * it cannot find. Exists and FindMissingPlace look in those indexes, in the sets given through the
 * init properties, and in the strings gathered from the game's assembly.
 */
namespace Korvo.Tests.Content;

using System.Collections;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Text.RegularExpressions;
using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;

/// <summary>All names that content can use: those in the code, and those that content itself defines.</summary>
sealed class KnownNames
{
    /// <summary>Every text in the game's code, which includes all messages that it sends or receives.</summary>
    static readonly Lazy<HashSet<string>> StringsInCode = new(() =>
        [
            .. ReadStringLiterals(typeof(GameMessenger).Assembly),
            .. GetConstants(typeof(GameMessenger).Assembly.GetTypes()),
            .. GetConstants(typeof(Const.HousesConst)), // a tap on a building sends its id
            GameEventMessage.Back,
        ]
    );

    /// <summary>
    /// A message name on a member declared by one of these types counts as handled; on any other
    /// member it counts as sent.
    /// </summary>
    static readonly Type[] Listeners = [typeof(Connection), typeof(ContextUpdater), typeof(OnObjectMessageListener)];

    /// <summary>
    /// These sets are assigned after the constructor has run, so the constructor cannot read them;
    /// only the checks do.
    /// </summary>
    public required IReadOnlySet<string> Addresses { get; init; }
    public required IReadOnlySet<string> Texts { get; init; }
    public required IReadOnlySet<string> Nodes { get; init; }
    public required IReadOnlyCollection<string> CacheEntries { get; init; }
    public IReadOnlySet<string> Ids { get; init; } = new HashSet<string>();

    /// <summary>The names of the variants that a template can have for different types of data.</summary>
    public IReadOnlyCollection<string> Variants { get; init; } = [];

    // A message that the code does not know must be both sent and received by content.
    readonly HashSet<string> _sentMessages;
    /// <summary>
    /// Both message sets hold names already reduced by GetMessageName, so a lookup must reduce its
    /// name in the same way.
    /// </summary>
    readonly HashSet<string> _handledMessages;
    readonly HashSet<string> _objectNames;

    /// <summary>
    /// Grouped by the template that contains the place. A template without places gives an empty
    /// group, not an exception.
    /// </summary>
    readonly ILookup<string, AuthoredValue> _registeredPlaces;
    readonly Dictionary<object, string> _windows;

    public KnownNames(IReadOnlyCollection<AuthoredValue> named)
    {
        // Flattens lists into their elements and drops nulls and whatever else is not a string.
        IEnumerable<string> GetNames(Func<AuthoredValue, bool> which) =>
            named.Where(which).SelectMany(v => GetElements(v.Value)).OfType<string>();
        _handledMessages = [.. GetNames(IsListener).Select(GetMessageName)];
        _sentMessages =
        [
            .. GetNames(v => GetKind(v) == RefersToAttribute.Message && !IsListener(v)).Select(GetMessageName),
        ];
        _objectNames =
        [
            .. GetNames(v =>
                v.Member is { Name: nameof(SceneObject.Name) } member && member.DeclaringType == typeof(SceneObject)
            ),
        ];
        _registeredPlaces = named
            .Where(v => v.Member.DeclaringType == typeof(RectObject) || IsList(v))
            .ToLookup(v => v.Template);
        // The first view named for an owner wins. Without DistinctBy, a second one would make
        // ToDictionary throw on the duplicate key, and a null owner cannot be a key at all.
        _windows = named
            .Where(v => v.Owner != null && GetKind(v) == RefersToAttribute.View && v.Value is string)
            .DistinctBy(v => v.Owner)
            .ToDictionary(v => v.Owner, v => (string)v.Value);
    }

    static bool IsList(AuthoredValue value) => value.Member.GetCustomAttribute<AuthoredAttribute>()?.Name == "spawner";

    static bool IsListener(AuthoredValue value) =>
        GetKind(value) == RefersToAttribute.Message && Listeners.Contains(value.Member.DeclaringType);

    static string GetKind(AuthoredValue value) => value.Member.GetCustomAttribute<RefersToAttribute>()?.Kind;

    static string GetMessageName(string message) => new UIMessage(message).MessageName;

    /// <summary>
    /// A string is itself a sequence of characters, so it is excluded to stay one name. Null
    /// becomes a single null element, for which FindMissing reports nothing.
    /// </summary>
    static IEnumerable<object> GetElements(object value) =>
        value is IEnumerable list and not string ? list.Cast<object>() : [value];

    /// <summary>
    /// Reads the assembly's user string heap, where the literals loaded by method bodies are kept.
    /// Values of constants are stored elsewhere in the metadata, which is why GetConstants is
    /// needed too. The file stays open until the enumeration ends.
    /// </summary>
    static IEnumerable<string> ReadStringLiterals(Assembly assembly)
    {
        using var file = new PEReader(File.OpenRead(assembly.Location));
        var reader = file.GetMetadataReader();
        for (var at = reader.GetNextHandle(default(UserStringHandle)); !at.IsNil; at = reader.GetNextHandle(at))
            yield return reader.GetUserString(at);
    }

    /// <summary>
    /// IsLiteral selects const fields only; a static readonly string is left out.
    /// </summary>
    static IEnumerable<string> GetConstants(params Type[] types) =>
        from type in types
        from field in type.GetFields(
            BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
        )
        where field.IsLiteral && field.FieldType == typeof(string)
        select (string)field.GetRawConstantValue();

    /// <summary>Returns those names in a value that do not exist.</summary>
    public IEnumerable<string> FindMissing(AuthoredValue value)
    {
        // A pattern mixes free text with keys in brackets, so it is searched for keys and not
        // looked up as one name. Either the member's kind or the value's binder marks it.
        bool isPattern =
            GetKind(value) == FormattedTextDataView.PatternKind || value.Binder == typeof(FormattedTextDataView);
        if (!isPattern)
            return GetElements(value.Value).Select(part => FindMissing(value, part)).Where(what => what != null);
        // The lazy match stops at the first closing bracket: "[a] of [b]" gives the keys a and b,
        // where a greedy one would give "a] of [b". The value must be a non-null string here.
        var keys = Regex.Matches((string)value.Value, @"\[(.*?)\]").Select(m => m.Groups[1].Value);
        return keys.Where(key => !Texts.Contains(key)).Select(key => $"text \"{key}\"");
    }

    /// <summary>
    /// Returns null when nothing is missing. The arm for places must stay ahead of the general one
    /// for strings, because Exists has no case for that kind and would throw. Empty names in the
    /// general arm and content references without a valid key are accepted as unset. A prefab
    /// choice is checked in two stages: first its data type, then its prefab through this same
    /// method.
    /// </summary>
    string FindMissing(AuthoredValue value, object part) =>
        part switch
        {
            ContentReference content => !content.RuntimeKeyIsValid() || Addresses.Contains(content.RuntimeKey)
                ? null
                : $"content \"{content}\"",
            PrefabsCollection.PrefabMeta choice => Variants.Contains(choice.DataType)
            || PathTypeResolver.IsClass(choice.DataType)
                ? FindMissing(value, choice.Prefab)
                : $"class or variant \"{choice.DataType}\"",
            ContextObject context => Addresses.Contains(context.Context) ? null : $"window \"{context}\"",
            ViewRef view => Addresses.Contains(view.Name) ? null : $"view \"{view.Name}\"",
            string place when GetKind(value) == RectObject.NameKind => FindMissingPlace(value, place),
            string name when GetKind(value) is { } kind && name != "" && !Exists(kind, name, value) =>
                $"{kind} \"{name}\"",
            _ => null,
        };

    /// <summary>
    /// A message passes if the game's code contains its name, or if content holds the other end: a
    /// listener needs a sender, and a sender needs a listener. Listeners may also use a name that
    /// begins with PrefabsDataView.UpdatedMessage. A new kind needs its own case here, since an
    /// unknown one throws instead of passing unnoticed.
    /// </summary>
    bool Exists(string kind, string name, AuthoredValue value) =>
        kind switch
        {
            RefersToAttribute.Text => Texts.Contains(name),
            RefersToAttribute.Id => Ids.Contains(name),
            RefersToAttribute.Node => Nodes.Contains(name),
            RefersToAttribute.View or RefersToAttribute.Address => Addresses.Contains(name),
            RefersToAttribute.Message => StringsInCode.Value.Contains(GetMessageName(name))
                || (IsListener(value) ? _sentMessages : _handledMessages).Contains(GetMessageName(name))
                || IsListener(value) && name.StartsWith(PrefabsDataView.UpdatedMessage),
            RefersToAttribute.Object => _objectNames.Contains(name) || Addresses.Contains(name),
            CacheDataController.NameKind => CacheEntries.Contains(name),
            _ => throw new ArgumentException($"KnownNames does not support the kind \"{kind}\"."),
        };

    /// <summary>Returns null if the place exists in its window. A missing window is reported separately.</summary>
    string FindMissingPlace(AuthoredValue value, string name)
    {
        // The place is looked up in the window named by the same owner, so without such a name
        // there is nowhere to search, and that is what gets reported.
        if (!_windows.TryGetValue(value.Owner, out string window))
            return $"window for the place \"{name}\"";
        // Matching is exact except for lists: a list named "shop" accepts "shop_12" but not "shop"
        // alone.
        bool isFound = !Addresses.Contains(window) || _registeredPlaces[window].Any(place => IsPlace(name, place));
        return isFound ? null : $"place \"{name}\" in {window}";
    }

    /// <summary>Elements of a list have the name of the list, followed by a name from the data.</summary>
    static bool IsPlace(string name, AuthoredValue place) =>
        IsList(place) ? name.StartsWith(place.Value + "_") : name == (string)place.Value;
}
