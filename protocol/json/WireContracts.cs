namespace Korvo.Protocol;

using System.Collections;
using System.Reflection;
using Newtonsoft.Json.Serialization;

/// <summary>
/// Adds what the wire wants beyond the library's rules: records chosen by a key, no nulls among records, and vectors
/// with small letters.
/// </summary>
sealed class WireContracts : DefaultContractResolver
{
    public void Learn(Type type, HashSet<Type> known)
    {
        if (type == null || !known.Add(type))
            return;
        switch (ResolveContract(type))
        {
            case JsonObjectContract record:
                foreach (var property in record.Properties)
                    Learn(property.PropertyType, known);
                break;
            case JsonArrayContract list:
                Learn(list.CollectionItemType, known);
                break;
            case JsonDictionaryContract map:
                Learn(map.DictionaryValueType, known);
                break;
        }
    }

    protected override JsonConverter ResolveContractConverter(Type type)
    {
        var key = type.GetCustomAttribute<DiscriminatorAttribute>(inherit: false);
        return key == null ? base.ResolveContractConverter(type) : new VariantConverter(type, key.Key);
    }

    /// <summary>The library would compile code for each class to make one.</summary>
    protected override JsonContract CreateContract(Type type)
    {
        var contract = base.CreateContract(type);
        if (contract.CreatedType.GetConstructor([]) != null)
            contract.DefaultCreator = () => Activator.CreateInstance(contract.CreatedType);
        return contract;
    }

    protected override IValueProvider CreateMemberValueProvider(MemberInfo member) => new Access(member);

    protected override JsonObjectContract CreateObjectContract(Type type)
    {
        var contract = base.CreateObjectContract(type);
        if (contract.DefaultCreator == null && type.GetConstructors() is [var constructor, ..])
        {
            // Made with nothing and then filled like all others: the library's own way stumbles over nulls.
            var nothing = new object[constructor.GetParameters().Length];
            contract.DefaultCreator = () => constructor.Invoke(nothing);
        }
        return contract;
    }

    protected override JsonArrayContract CreateArrayContract(Type type)
    {
        var contract = base.CreateArrayContract(type);
        if (IsRecord(contract.CollectionItemType))
            contract.OnDeserializedCallbacks.Add((list, _) => DropNulls((IList)list));
        return contract;
    }

    protected override JsonDictionaryContract CreateDictionaryContract(Type type)
    {
        var contract = base.CreateDictionaryContract(type);
        if (IsRecord(contract.DictionaryValueType))
            contract.OnDeserializedCallbacks.Add((map, _) => DropNulls((IDictionary)map));
        return contract;
    }

    /// <summary>Whether a type is one of the protocol's records, or a list of them.</summary>
    static bool IsRecord(Type type) =>
        type is { IsClass: true }
        && (type.Assembly == typeof(Json).Assembly || type.GenericTypeArguments.Any(IsRecord));

    static void DropNulls(IList list)
    {
        for (int i = list.Count - 1; i >= 0; i--)
            if (list[i] == null)
                list.RemoveAt(i);
    }

    static void DropNulls(IDictionary map)
    {
        foreach (object key in map.Keys.Cast<object>().Where(key => map[key] == null).ToList())
            map.Remove(key);
    }

    protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization serialization)
    {
        var property = base.CreateProperty(member, serialization);
        if (member.DeclaringType == typeof(Vector2))
            property.PropertyName = member.Name.ToLowerInvariant();
        return property;
    }

    protected override IList<JsonProperty> CreateProperties(Type type, MemberSerialization serialization)
    {
        var properties = base.CreateProperties(type, serialization);
        // A reply whose name on the wire is not its class's must be written under the name by which it is found again.
        if (
            type.IsSubclassOf(typeof(RemoteModel))
            && type.GetCustomAttribute<VariantAttribute>()?.Values is [var name, ..]
        )
            properties.First(p => p.PropertyName == nameof(RemoteModel.DataType)).ValueProvider = new Always(name);
        return properties;
    }

    /// <summary>
    /// Compiles code for a member only once that has been read or written often. Code for all of them, thousands, would
    /// take most of the time in which a program starts.
    /// </summary>
    sealed class Access(MemberInfo member) : IValueProvider
    {
        const int Often = 1000;

        IValueProvider _way = new ReflectionValueProvider(member);
        int _times;

        public object GetValue(object target) => Way().GetValue(target);

        public void SetValue(object target, object value) => Way().SetValue(target, value);

        IValueProvider Way()
        {
            if (_times < Often && ++_times == Often)
                _way = new DynamicValueProvider(member);
            return _way;
        }
    }

    sealed class Always(object value) : IValueProvider
    {
        public object GetValue(object target) => value;

        public void SetValue(object target, object ignored) { }
    }
}
