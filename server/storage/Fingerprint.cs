namespace Korvo.LocalServer;

using System.Collections;
using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.InteropServices;

/// <summary>Computes a hash of all fields of a record, at any depth. Much faster than writing it as JSON.</summary>
static class Fingerprint
{
    const BindingFlags OwnFields =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>For each type of record, a function that adds such a record to a hash.</summary>
    static readonly ConcurrentDictionary<Type, Func<ulong, object, ulong>> Hashers = [];

    /// <summary>Random, so that nobody can construct two different texts with the same hash.</summary>
    static readonly ulong Seed = (ulong)Random.Shared.NextInt64();

    public static ulong Compute(object? record) => AddAny(Seed, record);

    static ulong AddAny(ulong hash, object? value) =>
        value == null ? Add(hash, 0) : Hashers.GetOrAdd(value.GetType(), type => Compile<object>(type))(hash, value);

    static ulong Add(ulong hash, ulong value)
    {
        // Two arbitrary odd numbers, half of whose bits are set. They can change, because no hash is stored.
        ulong high = Math.BigMul(hash ^ value ^ 0xA0761D6478BD642F, 0xE7037ED1A0B428DB, out ulong low);
        return high ^ low;
    }

    static ulong AddNumber(ulong hash, double value) => Add(hash, BitConverter.DoubleToUInt64Bits(value));

    static ulong AddText(ulong hash, string? text)
    {
        if (text == null)
            return Add(hash, 0);

        hash = Add(hash, (ulong)text.Length + 1);
        foreach (ulong fourCharacters in MemoryMarshal.Cast<char, ulong>(text))
            hash = Add(hash, fourCharacters);

        // Up to three characters are left.
        ulong rest = 0;
        foreach (char character in text.AsSpan(text.Length & ~3))
            rest = rest << 16 | character;
        return Add(hash, rest);
    }

    static ulong AddList<T>(ulong hash, List<T>? list)
    {
        if (list == null)
            return Add(hash, 0);
        foreach (var item in CollectionsMarshal.AsSpan(list))
            hash = AddOne(hash, item);
        return Add(hash, (ulong)list.Count + 1);
    }

    /// <summary>Nearly all values have exactly the declared type, which saves a lookup of their real type.</summary>
    static ulong AddOne<T>(ulong hash, T value) =>
        typeof(T).IsValueType || value?.GetType() == typeof(T) ? Hasher<T>.Add(hash, value) : AddAny(hash, value);

    static ulong AddAll(ulong hash, IEnumerable items)
    {
        foreach (object item in items)
            hash = AddAny(hash, item);
        // Marks the end, so that an item after the collection does not count as its last one.
        return Add(hash, 1);
    }

    /// <summary>Compiles a function that adds a record of a type to a hash.</summary>
    /// <typeparam name="T">The type of the function's parameter: the record's type, or object.</typeparam>
    static Func<ulong, T, ulong> Compile<T>(Type type)
    {
        var hash = Expression.Parameter(typeof(ulong));
        var parameter = Expression.Parameter(typeof(T));
        var value = Expression.Convert(parameter, type);
        // Records of different types can have equal fields, so the type belongs to the hash.
        var typeNumber = Expression.Constant((ulong)type.TypeHandle.Value);
        var hashWithType = Call(nameof(Add), hash, typeNumber);

        var body = TryAddSimple(hashWithType, value);
        if (body == null)
        {
            bool isCollection = type.IsAssignableTo(typeof(IEnumerable));
            body = isCollection ? Call(nameof(AddAll), hashWithType, value) : AddFields(hashWithType, value);
        }
        return Expression.Lambda<Func<ulong, T, ulong>>(body, hash, parameter).Compile();
    }

    /// <summary>
    /// Creates the code that adds all fields of a record to a hash, also inherited ones. Fields that are not saved
    /// would count, too, so a test checks that the server's records have none.
    /// </summary>
    static Expression AddFields(Expression hash, Expression record)
    {
        var sum = hash;
        for (var type = record.Type; type != null; type = type.BaseType)
        {
            foreach (var field in type.GetFields(OwnFields))
            {
                var value = Expression.Field(record, field);
                sum = TryAddSimple(sum, value) ?? Call(nameof(AddOne), sum, value, typeArguments: [value.Type]);
            }
        }
        return sum;
    }

    /// <summary>
    /// Creates the code that adds a text, a number, a bool, an enum or a list to a hash. Returns null for all other
    /// types.
    /// </summary>
    static Expression? TryAddSimple(Expression hash, Expression value)
    {
        var type = value.Type;
        if (type == typeof(string))
            return Call(nameof(AddText), hash, value);
        if (type == typeof(float) || type == typeof(double))
            return Call(nameof(AddNumber), hash, Expression.Convert(value, typeof(double)));
        if (type == typeof(bool))
        {
            var number = Expression.Condition(value, Expression.Constant(1ul), Expression.Constant(0ul));
            return Call(nameof(Add), hash, number);
        }
        if (type.IsPrimitive || type.IsEnum)
            return Call(nameof(Add), hash, Expression.Convert(value, typeof(ulong)));
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return Call(nameof(AddList), hash, value, type.GenericTypeArguments);
        return null;
    }

    static Expression Call(string method, Expression hash, Expression value, Type[]? typeArguments = null) =>
        Expression.Call(typeof(Fingerprint), method, typeArguments, hash, value);

    /// <summary>Like <see cref="Hashers"/>, but found without a lookup if the type is known in advance.</summary>
    static class Hasher<T>
    {
        public static readonly Func<ulong, T, ulong> Add = Compile<T>(typeof(T));
    }
}
