namespace Korvo.Protocol;

using System.Collections;
using System.Reflection;
using Newtonsoft.Json.Serialization;

/// <summary>
/// Adds the protocol's own rules to those of the JSON library: derived records that a key selects, no nulls in lists of
/// records, and lower-case names in vectors.
/// </summary>
sealed class WireContracts : DefaultContractResolver
{
    /// <summary>Creates the contracts of a type and its members in advance, because that takes time.</summary>
    public void CacheContracts(Type type, HashSet<Type> known)
    {
        if (type == null || !known.Add(type))
            return;
        switch (ResolveContract(type))
        {
            case JsonObjectContract record:
                foreach (var property in record.Properties)
                    CacheContracts(property.PropertyType, known);
                break;
            case JsonArrayContract list:
                CacheContracts(list.CollectionItemType, known);
                break;
            case JsonDictionaryContract map:
                CacheContracts(map.DictionaryValueType, known);
                break;
        }
    }

    protected override JsonConverter ResolveContractConverter(Type type)
    {
        var key = type.GetCustomAttribute<DiscriminatorAttribute>(inherit: false);
        return key == null ? base.ResolveContractConverter(type) : new VariantConverter(type, key.Key);
    }

    /// <summary>Creates objects by reflection, because the library would first compile code for each class.</summary>
    protected override JsonContract CreateContract(Type type)
    {
        var contract = base.CreateContract(type);
        if (contract.CreatedType.GetConstructor([]) != null)
            contract.DefaultCreator = () => Activator.CreateInstance(contract.CreatedType);
        return contract;
    }

    protected override IValueProvider CreateMemberValueProvider(MemberInfo member) => new MemberAccessor(member);

    protected override JsonObjectContract CreateObjectContract(Type type)
    {
        var contract = base.CreateObjectContract(type);
        if (contract.DefaultCreator == null && type.GetConstructors() is [var constructor, ..])
        {
            // Passes null to all parameters and then sets the members, because the library's own way fails for nulls.
            var nothing = new object[constructor.GetParameters().Length];
            contract.DefaultCreator = () => constructor.Invoke(nothing);
        }
        return contract;
    }

    protected override JsonArrayContract CreateArrayContract(Type type)
    {
        var contract = base.CreateArrayContract(type);
        if (IsRecord(contract.CollectionItemType))
            contract.OnDeserializedCallbacks.Add((list, _) => RemoveNulls((IList)list));
        return contract;
    }

    protected override JsonDictionaryContract CreateDictionaryContract(Type type)
    {
        var contract = base.CreateDictionaryContract(type);
        if (IsRecord(contract.DictionaryValueType))
            contract.OnDeserializedCallbacks.Add((map, _) => RemoveNulls((IDictionary)map));
        return contract;
    }

    /// <summary>Whether a type is a record of the protocol, or a list of such records.</summary>
    static bool IsRecord(Type type) =>
        type is { IsClass: true }
        && (type.Assembly == typeof(Json).Assembly || type.GenericTypeArguments.Any(IsRecord));

    // A null counts as missing in a record, so a list does not contain it either.
    static void RemoveNulls(IList list)
    {
        for (int i = list.Count - 1; i >= 0; i--)
            if (list[i] == null)
                list.RemoveAt(i);
    }

    static void RemoveNulls(IDictionary map)
    {
        foreach (object key in map.Keys.Cast<object>().Where(key => map[key] == null).ToList())
            map.Remove(key);
    }

    protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization serialization)
    {
        var property = base.CreateProperty(member, serialization);
        // The members of this type are X and Y, but their names in the protocol are "x" and "y".
        if (member.DeclaringType == typeof(Vector2))
            property.PropertyName = member.Name.ToLowerInvariant();
        return property;
    }

    protected override IList<JsonProperty> CreateProperties(Type type, MemberSerialization serialization)
    {
        var properties = base.CreateProperties(type, serialization);
        // If a reply has another name in the protocol than its class, writes that name, so that it can be read again.
        if (
            type.IsSubclassOf(typeof(RemoteModel))
            && type.GetCustomAttribute<VariantAttribute>()?.Values is [var name, ..]
        )
            properties.First(p => p.PropertyName == nameof(RemoteModel.DataType)).ValueProvider = new ConstantProvider(
                name
            );
        return properties;
    }

    /// <summary>
    /// Accesses a member by reflection, and compiles code for it only after many uses. Compiling it for all of the
    /// thousands of members would take most of a program's start.
    /// </summary>
    sealed class MemberAccessor(MemberInfo member) : IValueProvider
    {
        const int Often = 1000;

        IValueProvider _provider = new ReflectionValueProvider(member);
        int _times;

        public object GetValue(object target) => GetProvider().GetValue(target);

        public void SetValue(object target, object value) => GetProvider().SetValue(target, value);

        IValueProvider GetProvider()
        {
            if (_times < Often && ++_times == Often)
                _provider = new DynamicValueProvider(member);
            return _provider;
        }
    }

    sealed class ConstantProvider(object value) : IValueProvider
    {
        public object GetValue(object target) => value;

        public void SetValue(object target, object ignored) { }
    }
}
