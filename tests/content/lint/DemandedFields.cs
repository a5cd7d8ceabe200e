/*
 * Reports the reference-holding members of a component type that are not marked optional, not
 * among the component's Filled members and not set by code in either of two assemblies. Forgotten
 * walks the class hierarchy through Members, which drops whatever IsUsed finds in Used. That set
 * is built once, on the first lookup, by decoding the IL of the methods in both assemblies with
 * UsedBy. IsPlain runs the same decoder over constructors, to leave out properties that get a
 * value there.
 */
namespace Korvo.Tests.Content;

using System.Reflection;
using System.Reflection.Emit;
using Korvo.Core;
using Korvo.Engine;

/// <summary>
/// What a template has to fill: the members of a component that refer to an object, a component or content, and that no
/// code ever sets. Left empty, such a member is a feature that is silently missing.
/// </summary>
static class DemandedFields
{
    /// <summary>
    /// DeclaredOnly matters because Members climbs the base classes itself: inherited members would
    /// otherwise be reported twice, and private members of a base class are visible only when that
    /// class is asked.
    /// </summary>
    const BindingFlags Own =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Keyed by the signed 16-bit value, so two-byte opcodes have negative keys: ceq, bytes FE 01,
    /// is 0xFE01 or -511.
    /// </summary>
    static readonly Dictionary<short, OpCode> Codes = typeof(OpCodes)
        .GetFields()
        .Select(f => (OpCode)f.GetValue(null))
        .ToDictionary(code => code.Value);

    /// <summary>The fields that code stores into, and the methods that it calls.</summary>
    static readonly Lazy<HashSet<(Module, int)>> Used = new(() =>
        [
            .. from assembly in new[] { typeof(Component).Assembly, typeof(GameMessenger).Assembly }
            from type in assembly.GetTypes()
            from method in type.GetMembers(Own | BindingFlags.Static).OfType<MethodBase>()
            from member in UsedBy(method)
            select (member.Module, member.MetadataToken),
        ]
    );

    public static IEnumerable<MemberInfo> Forgotten(AuthoredComponent component) =>
        from member in Members(component.Type)
        where !member.IsDefined(typeof(OptionalAttribute)) && !component.Filled.Any(member.HasSameMetadataDefinitionAs)
        select member;

    static IEnumerable<MemberInfo> Members(Type type)
    {
        // The type must derive from Component, since the climb ends only there; Component itself
        // yields nothing.
        for (; type != typeof(Component); type = type.BaseType)
        {
            // Names that start with '<' are compiler-made backing fields; their properties are
            // judged in the next loop instead.
            foreach (var field in type.GetFields(Own))
                if (IsReference(field.FieldType) && !field.Name.StartsWith('<') && !IsUsed(field))
                    yield return field;
            // A property counts as set when its setter is called somewhere in the scanned code.
            // One without a setter is skipped.
            foreach (var property in type.GetProperties(Own))
                if (
                    IsReference(property.PropertyType)
                    && property.SetMethod is { } setter
                    && !IsUsed(setter)
                    && IsPlain(property)
                )
                    yield return property;
        }
    }

    /// <summary>It only keeps what it is given, and starts empty.</summary>
    static bool IsPlain(PropertyInfo property) =>
        property.DeclaringType.GetField($"<{property.Name}>k__BackingField", Own) is { } field
        && !property.DeclaringType.GetConstructors(Own).SelectMany(UsedBy).Any(field.HasSameMetadataDefinitionAs);

    /// <summary>
    /// A metadata token is unique only within its module, so the two are compared together.
    /// </summary>
    static bool IsUsed(MemberInfo member) => Used.Value.Contains((member.Module, member.MetadataToken));

    /// <summary>
    /// A list counts when its element type passes this same test.
    /// </summary>
    static bool IsReference(Type type) =>
        typeof(EngineObject).IsAssignableFrom(type)
        || type == typeof(ContentReference)
        || type.IsInterface && !type.IsGenericType
        || ValueText.ListItem(type) is { } item && IsReference(item);

    static IEnumerable<MemberInfo> UsedBy(MethodBase method)
    {
        // Abstract and extern methods have no IL body, so they yield nothing.
        byte[] body = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        for (int at = 0; at < body.Length; )
        {
            int value = body[at++];
            if (value == OpCodes.Prefix1.Value)
                value = value << 8 | body[at++];
            var code = Codes[(short)value];
            // Taking a field's address counts as a store because code can write through it, as
            // with a ref or out argument. Calls are included so that property setters are found.
            if (code == OpCodes.Stfld || code == OpCodes.Ldflda || code == OpCodes.Call || code == OpCodes.Callvirt)
                yield return method.Module.ResolveMember(
                    BitConverter.ToInt32(body, at),
                    method.DeclaringType.GetGenericArguments(),
                    method.IsGenericMethod ? method.GetGenericArguments() : null
                );
            // Moves past the operand to the next opcode; a wrong size would make the loop read
            // operand bytes as opcodes. A switch holds a count and then one 4-byte target each, so
            // three targets take 4 + 4 * 3 = 16 bytes.
            at += code.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(body, at),
                _ => 4,
            };
        }
    }
}
