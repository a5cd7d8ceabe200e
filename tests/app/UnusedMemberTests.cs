/*
 * Reads the IL of three assemblies and compares who uses which member of the client with the
 * [Unused] marks. The field initializers collect the tokens of the marked members; the constructor
 * then records each use in _uses and derives _unset from it, so that order matters. xUnit creates
 * a new instance for each test, which repeats this work. The tests about members only query these
 * collections, and they fail with a list of the members concerned.
 */
namespace Korvo.Tests.App;

using System.Reflection;
using System.Reflection.Emit;
using System.Text.RegularExpressions;
using Korvo.ContentBuilder;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Tests.Content;
using Korvo.Tests.UI;
using Newtonsoft.Json;

/// <summary>
/// Checks that all unused members are marked as unused, and no others. The content checks do the same for templates,
/// graphs and scripts.
/// </summary>
public sealed partial class UnusedMemberTests
{
    static readonly Assembly Client = typeof(GameMessenger).Assembly;
    static readonly Assembly[] Game = [Client, typeof(Program).Assembly, typeof(ClientServerPair).Assembly];

    /// <summary>Finds the member that contains a lambda or iterator, in the name that the compiler creates.</summary>
    [GeneratedRegex(@"<(?:get_|set_)?(\w+)>")]
    private static partial Regex Origin { get; }

    [GeneratedRegex(@"\w+")]
    private static partial Regex Word { get; }

    readonly HashSet<int> _unused =
    [
        .. Client.GetTypes().SelectMany(GetUnusedMembers).Select(member => member.MetadataToken),
    ];
    readonly List<MemberUse> _uses = [];

    /// <summary>Members that nothing sets, or only unused members. Their value is always null, 0 or false.</summary>
    readonly HashSet<int> _unset = [];

    /// <param name="Member">The property instead of its accessor.</param>
    record MemberUse(MethodBase By, MemberInfo Member, bool IsSet, bool IsByUnused);

    public UnusedMemberTests()
    {
        // IL calls accessors, but the marks belong to properties. With this map a call of
        // set_Level is recorded as setting Level, and one of get_Level as reading it.
        var accessors = Client
            .GetTypes()
            .SelectMany(type => type.GetProperties(IlReader.DeclaredMembers))
            .SelectMany(property => property.GetAccessors(true).Select(accessor => (accessor, property)))
            .ToDictionary(pair => pair.accessor.MetadataToken, pair => pair.property);
        // Auto-properties that get a value without their setter, by an initializer or in a
        // constructor. They have a value even if no setter is ever called, so they must not end up
        // in _unset.
        var begun = new HashSet<int>();
        foreach (var method in Game.SelectMany(IlReader.GetMethods))
        foreach (var (code, member) in IlReader.GetUsedMembers(method))
        {
            // A metadata token identifies a member only within its own module, so members of other
            // assemblies could be mistaken for those of the client.
            if (member.Module != Client.ManifestModule)
                continue;
            // Taking the address of a field counts as setting it, because the value can be written
            // through the reference, as with a ref or out argument.
            bool isSet =
                code == OpCodes.Stfld || code == OpCodes.Stsfld || code == OpCodes.Ldflda || code == OpCodes.Ldsflda;
            // Accessors come first, then ordinary fields and methods. A backing field is never
            // recorded as a use: writing it outside a setter only notes its property in begun.
            if (accessors.TryGetValue(member.MetadataToken, out var property))
                _uses.Add(new(method, property, member.Name.StartsWith("set_"), IsUnused(method)));
            else if (!member.Name.EndsWith("k__BackingField"))
                _uses.Add(new(method, member, isSet, IsUnused(method)));
            else if (isSet && !method.Name.StartsWith("set_"))
                begun.Add(
                    member
                        .DeclaringType.GetProperty(Origin.Match(member.Name).Groups[1].Value, IlReader.DeclaredMembers)
                        .MetadataToken
                );
        }
        // A group is unset if each set in it comes from an unused member. A field set by an unused
        // method and read by a used one qualifies. If nothing sets it at all, it qualifies only as
        // the state of a component, because only there do plain reads pass the first filter.
        _unset.UnionWith(
            _uses
                .Where(use => (use.IsSet || IsState(use.Member)) && !IsFilled(use.Member))
                .GroupBy(use => use.Member.MetadataToken)
                .Where(uses => uses.All(use => use.IsByUnused || !use.IsSet) && !begun.Contains(uses.Key))
                .Select(uses => uses.Key)
        );
    }

    /// <summary>
    /// Whether a member stores a value of a component. In other classes, files can set members without an attribute.
    /// </summary>
    static bool IsState(MemberInfo member) =>
        member is FieldInfo or PropertyInfo { CanWrite: true } && member.DeclaringType.IsSubclassOf(typeof(Component));

    /// <summary>Whether a template or a file sets the member.</summary>
    static bool IsFilled(MemberInfo member) =>
        member.IsDefined(typeof(AuthoredAttribute)) || member.IsDefined(typeof(JsonPropertyAttribute));

    [Fact]
    public void Members_marked_Unused_are_used_only_by_other_unused_members()
    {
        // Without any mark, the check below would pass without having tested anything.
        Assert.NotEmpty(_unused);
        AssertNoUseByOthers(
            "These members are used, so remove their [Unused]",
            use =>
            {
                // Reading a member that nothing sets is harmless, because its value is always the default.
                bool isRead = !use.IsSet;
                bool isHarmless = isRead && IsNeverSet(use);
                return IsMemberMarked(use) && !isHarmless;
            }
        );
    }

    [Fact]
    public void Members_set_only_by_unused_members_are_marked_Unused() =>
        AssertNoUseByOthers(
            "These members are never set. Mark them [Unused], or [Authored] if a generated template sets them",
            use => !IsMemberMarked(use) && IsNeverSet(use)
        );

    /// <summary>Members that a template, a graph or a script names count as used.</summary>
    [Fact]
    public void Members_used_only_by_unused_members_are_marked_Unused()
    {
        // The files are cut into whole words and compared without regard to case, so a member
        // counts as named wherever its name stands as a word.
        var named = SourceFolder
            .FindFiles(SourceContent.Folder)
            .Where(file => Path.GetExtension(file.Path) is ".xml" or ".graph" or ".script" or ".txt" or ".json")
            .SelectMany(file => Word.Matches(file.ReadText()))
            .Select(word => word.Value)
            .ToHashSet(StringComparer.OrdinalIgnoreCase);

        // Grouped by token, because several objects can stand for the same member of a generic type.
        var usedOnlyByUnused = _uses
            .GroupBy(use => use.Member.MetadataToken)
            .Where(uses => uses.All(use => use.IsByUnused))
            .Select(uses => uses.First());
        // Only members with at least one recorded use get this far, as the groups are built from
        // _uses.
        var forgotten = usedOnlyByUnused
            .Where(use => !IsMemberMarked(use))
            .Select(use => use.Member)
            .Where(member => CanBeMarked(member) && !named.Contains(member.Name))
            .Select(member => $"{member.DeclaringType.Name}.{member.Name}")
            .ToList();
        Assert.True(
            forgotten.Count == 0,
            $"These members must be marked [Unused]:\n{string.Join('\n', forgotten.Order())}"
        );
    }

    static bool CanBeMarked(MemberInfo member)
    {
        // Special names are those of accessors and operators, and '<' occurs in the names of
        // generated members. Neither can sensibly carry a mark of its own.
        bool isCreatedByCompiler =
            member is MethodInfo { IsSpecialName: true } or MethodInfo { Name: "Deconstruct" }
            || member.Name.Contains('<');
        // In IL, methods that implement an interface are virtual, too. Their callers may name the
        // base or the interface, so missing uses prove nothing.
        bool mayBeCalledByBase = member is MethodInfo { IsVirtual: true };
        return member is PropertyInfo or MethodInfo && !isCreatedByCompiler && !mayBeCalledByBase;
    }

    /// <summary>Checks all uses, except those by unused members.</summary>
    void AssertNoUseByOthers(string fault, Func<MemberUse, bool> isWrong)
    {
        // The set merges repeated uses, so a method that reads the same member five times gives
        // one line.
        var wrong = _uses
            .Where(use => !use.IsByUnused && isWrong(use))
            .Select(use =>
                $"{use.Member.DeclaringType?.Name}.{use.Member.Name}, used by {use.By.DeclaringType}.{use.By.Name}"
            )
            .ToHashSet();
        Assert.True(wrong.Count == 0, $"{fault}:\n{string.Join('\n', wrong.Order())}");
    }

    bool IsMemberMarked(MemberUse use) => _unused.Contains(use.Member.MetadataToken);

    bool IsNeverSet(MemberUse use) => _unset.Contains(use.Member.MetadataToken);

    /// <summary>
    /// A method of another assembly never counts as unused. For generated code the mark is sought
    /// at its origin: the iterator class &lt;Load&gt;d__5 with its MoveNext yields "Load", and if a
    /// member of that name is marked in the class around it, MoveNext counts as unused as well.
    /// </summary>
    bool IsUnused(MethodBase method)
    {
        return method.Module == Client.ManifestModule
            && (
                _unused.Contains(method.MetadataToken)
                || Origin
                    .Matches($"{method.DeclaringType}{method.Name}")
                    .Any(name => IsIn(name.Groups[1].Value, method))
            );

        static bool IsIn(string name, MethodBase generated)
        {
            var type = generated.DeclaringType;
            // Closure and iterator classes are nested in the class that was written, so this
            // climbs until a name no longer begins with '<'.
            while (type?.Name.StartsWith('<') == true)
                type = type.DeclaringType;
            return type?.GetMember(name, IlReader.DeclaredMembers).Any(IsMarked) == true;
        }
    }

    [Fact]
    public void The_docs_do_not_mention_unused_types()
    {
        // Only types that carry the mark themselves are sought, and their names must appear as
        // whole words with the same case.
        var unused = Client.GetTypes().Where(IsMarked).Select(type => type.Name).ToHashSet();
        string docs = Path.Combine(SourceContent.Folder, "../docs");
        Assert.Empty(
            from page in Directory.GetFiles(docs, "*.md")
            from word in Word.Matches(File.ReadAllText(page))
            where unused.Contains(word.Value)
            select $"{Path.GetFileName(page)}: {word.Value}"
        );
    }

    static IEnumerable<MemberInfo> GetUnusedMembers(Type type)
    {
        // A mark on a type covers the type itself and all that it declares, and a mark on an outer
        // type covers those nested in it.
        for (var outer = type; outer != null; outer = outer.DeclaringType)
            if (IsMarked(outer))
                return type.GetMembers(IlReader.DeclaredMembers).Prepend(type);
        // Otherwise only marked members count, together with the accessors of marked properties
        // and events, because those are the methods whose tokens appear in the IL.
        var members = type.GetMembers(IlReader.DeclaredMembers).Where(IsMarked).ToList();
        return
        [
            .. members,
            .. members.OfType<PropertyInfo>().SelectMany(property => property.GetAccessors(true)),
            .. members.OfType<EventInfo>().SelectMany(e => new[] { e.AddMethod, e.RemoveMethod }),
        ];
    }

    /// <summary>
    /// Inherited marks are not looked up, so an override of a marked method needs its own.
    /// </summary>
    static bool IsMarked(MemberInfo member) => member.IsDefined(typeof(UnusedAttribute), false);
}
