/*
 * Reads the compiled code of three assemblies and fails if a member marked with UnusedAttribute is
 * used by a method that is not marked itself. The test first collects the metadata tokens of
 * marked members from the first assembly, then compares them with what CompiledCode reports for
 * the methods of all three. Lambdas and iterators are traced back to the member they were written
 * in, so that they share its mark.
 */
namespace Korvo.Tests.App;

using System.Reflection;
using System.Text.RegularExpressions;
using Korvo.Core;
using Korvo.Tests.Content;

/// <summary>Who reads that something is unused can rely on it.</summary>
public sealed partial class UnusedTests
{
    /// <summary>
    /// The first assembly is the one whose marks are checked, because the test reads Game[0].
    /// Changing the order changes what is tested.
    /// </summary>
    static readonly Assembly[] Game = [typeof(GameMessenger).Assembly, typeof(Program).Assembly, typeof(Pair).Assembly];

    /// <summary>What the compiler makes of a lambda or an iterator names the member in which that stands.</summary>
    [GeneratedRegex(@"<(?:get_|set_)?(\w+)>")]
    private static partial Regex Origin { get; }

    /// <summary>Templates, graphs and scripts are asked the same by the checks of content.</summary>
    [Fact]
    public void What_is_marked_as_unused_is_used_by_nothing_but_its_like()
    {
        // A metadata token identifies a member only within its module, so the comparisons with
        // this set also compare the module.
        var unused = Game[0].GetTypes().SelectMany(Unused).Select(member => member.MetadataToken).ToHashSet();
        // Without a marked member the query below would find nothing and the test would pass
        // without checking anything.
        Assert.NotEmpty(unused);
        string[] wrong =
        [
            .. from assembly in Game
            from method in CompiledCode.Methods(assembly)
            where !IsUnused(method)
            from used in CompiledCode.UsedBy(method)
            where used.Member.Module == Game[0].ManifestModule && unused.Contains(used.Member.MetadataToken)
            select $"{method.DeclaringType}.{method.Name} uses {used.Member.DeclaringType?.Name}.{used.Member.Name}",
        ];
        Assert.True(wrong.Length == 0, $"Take the mark [Unused] away:\n{string.Join('\n', wrong.Distinct())}");

        bool IsUnused(MethodBase method) =>
            method.Module == Game[0].ManifestModule
            && (
                unused.Contains(method.MetadataToken)
                || Origin
                    .Matches($"{method.DeclaringType}{method.Name}")
                    .Any(name => IsIn(name.Groups[1].Value, method))
            );

        static bool IsIn(string name, MethodBase generated)
        {
            // A lambda in Foo of class Bar may be called <Foo>b__0 and sit in Bar's nested type
            // <>c. Origin yields Foo, and this loop climbs from <>c to Bar, where Foo is looked
            // up.
            var type = generated.DeclaringType;
            while (type?.Name.StartsWith('<') == true)
                type = type.DeclaringType;
            return type?.GetMember(name, CompiledCode.Own).Any(IsMarked) == true;
        }
    }

    static IEnumerable<MemberInfo> Unused(Type type)
    {
        // A mark on a type also covers its members and the types nested in it, at any depth.
        for (var outer = type; outer != null; outer = outer.DeclaringType)
            if (IsMarked(outer))
                return type.GetMembers(CompiledCode.Own).Prepend(type);
        var members = type.GetMembers(CompiledCode.Own).Where(IsMarked).ToList();
        // Code calls the accessors, which have tokens of their own, so a mark on a property or an
        // event has to be passed on to them.
        return
        [
            .. members,
            .. members.OfType<PropertyInfo>().SelectMany(property => property.GetAccessors(true)),
            .. members.OfType<EventInfo>().SelectMany(e => new[] { e.AddMethod, e.RemoveMethod }),
        ];
    }

    static bool IsMarked(MemberInfo member) => member.IsDefined(typeof(UnusedAttribute), false);
}
