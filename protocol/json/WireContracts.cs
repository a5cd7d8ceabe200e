namespace Korvo.Protocol;

using System.Collections;
using System.Reflection;
using Newtonsoft.Json.Serialization;

/// <summary>Adds to the library's rules what the wire wants differently: harmless nulls and records chosen by a key.</summary>
sealed class WireContracts : DefaultContractResolver
{
    protected override JsonConverter ResolveContractConverter(Type type)
    {
        var key = type.GetCustomAttribute<DiscriminatorAttribute>(inherit: false);
        return key == null ? base.ResolveContractConverter(type) : new VariantConverter(type, key.Key);
    }

    protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization serialization)
    {
        var property = base.CreateProperty(member, serialization);
        var type = property.PropertyType;
        if (type.IsValueType && Nullable.GetUnderlyingType(type) == null)
            property.NullValueHandling = NullValueHandling.Ignore;
        else if (property.Writable && type != typeof(string) && typeof(IEnumerable).IsAssignableFrom(type))
            property.ValueProvider = new KeepingDefault(property.ValueProvider);
        return property;
    }

    protected override IList<JsonProperty> CreateProperties(Type type, MemberSerialization serialization)
    {
        var properties = base.CreateProperties(type, serialization);
        // A reply whose name on the wire is not its class's must be written under the name by which it is found again.
        if (type.IsSubclassOf(typeof(RemoteModel)) && type.GetCustomAttribute<VariantAttribute>()?.Values is [var name, ..])
            properties.First(p => p.PropertyName == nameof(RemoteModel.DataType)).ValueProvider = new Always(name);
        return properties;
    }

    sealed class KeepingDefault(IValueProvider member) : IValueProvider
    {
        public object GetValue(object target) => member.GetValue(target);

        public void SetValue(object target, object value)
        {
            if (value != null)
                member.SetValue(target, value);
        }
    }

    sealed class Always(object value) : IValueProvider
    {
        public object GetValue(object target) => value;

        public void SetValue(object target, object ignored) { }
    }
}
