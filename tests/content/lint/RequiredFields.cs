namespace Korvo.Tests.Content;

using System.Reflection;
using System.Reflection.Emit;
using Korvo.Core;
using Korvo.Engine;

/// <summary>
/// Finds the fields that a template must fill: members of a component that refer to an object, a component or content,
/// and that no code ever sets. If one stays empty, a feature is silently missing.
/// </summary>
static class RequiredFields
{
    const BindingFlags DeclaredMembers =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>The fields that code sets, and the methods that it calls.</summary>
    static readonly Lazy<HashSet<(Module, int)>> AssignedMembers = new(() =>
        [
            .. from assembly in new[] { typeof(Component).Assembly, typeof(GameMessenger).Assembly }
            from method in IlReader.GetMethods(assembly)
            from member in GetAssignedMembers(method)
            select (member.Module, member.MetadataToken),
        ]
    );

    public static IEnumerable<MemberInfo> FindMissing(AuthoredComponent component) =>
        from member in GetRequiredMembers(component.Type)
        where
            !member.IsDefined(typeof(OptionalAttribute))
            && !component.UsedMembers.Any(member.HasSameMetadataDefinitionAs)
        select member;

    static IEnumerable<MemberInfo> GetRequiredMembers(Type type)
    {
        for (; type != typeof(Component); type = type.BaseType)
        {
            foreach (var field in type.GetFields(DeclaredMembers))
                if (IsReference(field.FieldType) && !field.Name.StartsWith('<') && !IsUsed(field))
                    yield return field;
            foreach (var property in type.GetProperties(DeclaredMembers))
                if (
                    IsReference(property.PropertyType)
                    && property.SetMethod is { } setter
                    && !IsUsed(setter)
                    && IsAutoProperty(property)
                )
                    yield return property;
        }
    }

    /// <summary>Whether the property only stores a value, and is empty at first.</summary>
    static bool IsAutoProperty(PropertyInfo property) =>
        property.DeclaringType.GetField($"<{property.Name}>k__BackingField", DeclaredMembers) is { } field
        && !property
            .DeclaringType.GetConstructors(DeclaredMembers)
            .SelectMany(GetAssignedMembers)
            .Any(field.HasSameMetadataDefinitionAs);

    static bool IsUsed(MemberInfo member) => AssignedMembers.Value.Contains((member.Module, member.MetadataToken));

    static bool IsReference(Type type) =>
        typeof(EngineObject).IsAssignableFrom(type)
        || type == typeof(ContentReference)
        || type.IsInterface && !type.IsGenericType
        || ValueParser.FindItemType(type) is { } item && IsReference(item);

    static IEnumerable<MemberInfo> GetAssignedMembers(MethodBase method) =>
        from used in IlReader.GetUsedMembers(method)
        where
            used.Code == OpCodes.Stfld
            || used.Code == OpCodes.Ldflda
            || used.Code == OpCodes.Call
            || used.Code == OpCodes.Callvirt
        select used.Member;
}
