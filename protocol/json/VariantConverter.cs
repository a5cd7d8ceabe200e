/*
 * Picks the record class for a JSON object by the value under one key. The constructor maps each
 * declared value to its derived class, and ReadJson looks the value up there. The object is loaded
 * whole first, so the key may stand anywhere in it. Writing is left to the serializer.
 */
namespace Korvo.Protocol;

using System.Reflection;
using Newtonsoft.Json.Linq;

/// <summary>Reads a base record as one of its derived records; see <see cref="DiscriminatorAttribute"/>.</summary>
sealed class VariantConverter : JsonConverter
{
    readonly Type _base;
    readonly string _key;
    readonly Dictionary<object, Type> _variants = [];

    public VariantConverter(Type baseType, string key)
    {
        _base = baseType;
        _key = key;
        foreach (var type in baseType.Assembly.GetTypes().Where(t => t.IsSubclassOf(baseType) && !t.IsAbstract))
        foreach (var value in type.GetCustomAttribute<VariantAttribute>()?.Values ?? [type.Name])
        {
            // Numbers in JSON are read as long.
            object readValue = value is Enum or int ? Convert.ToInt64(value) : value;
            // Two classes with the same value make this throw. An int 3 is stored as 3L, since a
            // boxed int never equals a boxed long.
            _variants.Add(readValue, type);
        }
    }

    public override bool CanWrite => false;

    public override bool CanConvert(Type type) => type == _base;

    public override object ReadJson(JsonReader reader, Type type, object existing, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return null;
        var json = JObject.Load(reader);
        var value = (json.GetValue(_key, StringComparison.OrdinalIgnoreCase) as JValue)?.Value;
        using var members = json.CreateReader();
        if (value != null && _variants.TryGetValue(value, out var variant))
            return serializer.Deserialize(members, variant); // This converter is only used for the base class itself.
        // Fills an instance directly, because deserializing as the base class would call this
        // converter again without end.
        var record = Activator.CreateInstance(_base);
        serializer.Populate(members, record);
        return record;
    }

    public override void WriteJson(JsonWriter writer, object value, JsonSerializer serializer) =>
        throw new NotSupportedException();
}
