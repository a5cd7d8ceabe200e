/*
 * Builds an object of a type known only at run time, for the tests that send records through Json.
 * The private Create returns simple values at once, puts one entry into an array, map or list, and
 * leaves other types to CreateRecord, which calls it again for the constructor's parameters, the
 * fields and the properties. The seed makes the values of different members differ, and outerTypes
 * lists the types being built, to end the recursion.
 */
namespace Korvo.Tests.Protocol;

using System.Collections;
using System.Numerics;
using System.Reflection;
using Korvo.Protocol;
using Newtonsoft.Json;

/// <summary>Creates records with a value in every member and one entry in every list.</summary>
static class SampleRecords
{
    public static object Create(Type type) => Create(type, 1, []);

    static object Create(Type type, int seed, Type[] outerTypes)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
            return "text " + seed;
        if (type == typeof(bool))
            return true;
        if (type == typeof(Vector2))
            return new Vector2(seed, 0.5f);
        if (type == typeof(GridPosition))
            return new GridPosition(seed, 4);
        // GetValues sorts by unsigned value, so the last one is not 0 if the enum has any other,
        // and -1 comes after the positive ones.
        if (type.IsEnum)
            return Enum.GetValues(type).GetValue(Enum.GetValues(type).Length - 1);
        // With seed 2, an int becomes 2 and a float 2.25, which binary holds exactly.
        if (type.IsPrimitive)
            return Convert.ChangeType(type == typeof(float) || type == typeof(double) ? seed + 0.25 : seed, type);
        // A type may contain itself once. On the third level, outerTypes already holds it twice,
        // and null ends what would be an endless recursion.
        if (outerTypes.Count(t => t == type) > 1)
            return null;
        // This makes a new array, so that members side by side do not count each other's types.
        outerTypes = [.. outerTypes, type];
        // Arrays implement IList, too, but have their own element type, so they must be handled
        // before the lists.
        if (type.IsArray)
        {
            var array = Array.CreateInstance(type.GetElementType()!, 1);
            array.SetValue(Create(type.GetElementType(), seed, outerTypes), 0);
            return array;
        }
        if (typeof(IDictionary).IsAssignableFrom(type))
        {
            var map = (IDictionary)Activator.CreateInstance(type)!;
            map.Add(
                Create(type.GetGenericArguments()[0], seed, outerTypes),
                Create(type.GetGenericArguments()[1], seed, outerTypes)
            );
            return map;
        }
        if (typeof(IList).IsAssignableFrom(type))
        {
            var list = (IList)Activator.CreateInstance(type)!;
            list.Add(Create(type.GetGenericArguments()[0], seed, outerTypes));
            return list;
        }
        return CreateRecord(type, outerTypes);
    }

    static object CreateRecord(Type type, Type[] outerTypes)
    {
        // The attribute is not looked up in base types, so a derived record stays what it is and
        // only the base is exchanged.
        var key = type.GetCustomAttribute<DiscriminatorAttribute>(false)?.Key;
        object choice = null;
        if (key != null)
        {
            // A base record is never sent itself, but only as one of its derived types.
            type = type
                .Assembly.GetTypes()
                .First(t => t.IsSubclassOf(type) && t.GetCustomAttribute<VariantAttribute>()?.Values.Length > 0);
            // The member named by the key must get this value, or the record would not be read
            // back as this type.
            choice = type.GetCustomAttribute<VariantAttribute>()!.Values[0];
        }
        var constructor = type.GetConstructors().OrderBy(c => c.GetParameters().Length).First();
        var record = constructor.Invoke([
            .. constructor.GetParameters().Select(p => Create(p.ParameterType, 1, outerTypes)),
        ]);
        // Fields and properties share this count. It is raised before use, so the first member
        // gets 2, the next 3.
        var seed = 1;
        var fields = type.GetFields(BindingFlags.Public | BindingFlags.Instance)
            .Where(f => !f.IsDefined(typeof(JsonIgnoreAttribute)));
        foreach (var field in fields)
            field.SetValue(
                record,
                field.Name == key && choice != null ? choice : Create(field.FieldType, ++seed, outerTypes)
            );
        // Indexers are left out because setting one would need arguments.
        var properties = type.GetProperties()
            .Where(p => p.SetMethod?.IsPublic == true && p.GetIndexParameters().Length == 0);
        foreach (var property in properties)
            property.SetValue(
                record,
                property.Name == key && choice != null ? choice : Create(property.PropertyType, ++seed, outerTypes)
            );
        return record;
    }
}
