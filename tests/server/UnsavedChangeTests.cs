namespace Korvo.Tests.Server;

using System.Reflection;
using System.Runtime.CompilerServices;
using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>Finds types on the server whose changes could be lost without being noticed at runtime.</summary>
public sealed class UnsavedChangeTests
{
    const BindingFlags Any = BindingFlags.Public | BindingFlags.NonPublic;

    static readonly Assembly Server = typeof(GameServer).Assembly;

    /// <summary>The documents and shared records, and all types that they contain.</summary>
    static readonly HashSet<Type> StoredTypes = GetReachableTypes(
        typeof(Account)
            .GetProperties(Any | BindingFlags.Instance)
            .Select(document => document.PropertyType)
            .Except([typeof(GameServer), typeof(DynamicConfig)])
            .Concat(HandlerRegistry.Default.SharedRecordTypes),
        IsOurRecord
    );

    /// <summary>Whoever keeps a record after its turn could still change it, but the change would not be saved.</summary>
    [Fact]
    public void No_long_lived_type_can_keep_a_stored_record()
    {
        var statics = Server
            .GetTypes()
            .SelectMany(type => type.GetFields(Any | BindingFlags.Static))
            .Select(field => field.FieldType);
        // The socket host owns the game server, and with it everything that lives as long.
        Assert.Empty(GetReferencedRecords([typeof(SocketHost), .. statics]));

        // The search itself works: it finds a record inside other types.
        Assert.Equal([typeof(InventoryItemDto)], GetReferencedRecords(typeof(Dictionary<int, InventoryItemDto[]>)));
    }

    [Fact]
    public void Every_member_of_a_stored_record_is_saved() =>
        Assert.Empty(
            from type in StoredTypes
            where type.Assembly == Server
            from field in type.GetFields(BindingFlags.NonPublic | BindingFlags.Instance)
            where
                !field.IsDefined(typeof(CompilerGeneratedAttribute))
                || type.GetProperty(field.Name[1..field.Name.IndexOf('>')])?.SetMethod?.IsPublic != true
            select $"{type.Name}.{field.Name}"
        );

    static IEnumerable<Type> GetReferencedRecords(params Type[] holders) =>
        GetReachableTypes(holders, type => type.Assembly == Server && type != typeof(GameContent))
            .Where(type => type == typeof(Transaction) || IsOurRecord(type) && StoredTypes.Contains(type));

    static bool IsOurRecord(Type type) => type.IsClass && !type.IsArray && type.Namespace?.StartsWith("Korvo") == true;

    /// <param name="isOpened">Whether to follow the fields of a type too.</param>
    static HashSet<Type> GetReachableTypes(IEnumerable<Type> starts, Func<Type, bool> isOpened)
    {
        var found = new HashSet<Type>();
        var left = new Stack<Type>(starts);
        while (left.TryPop(out var type))
        {
            if (type.IsAssignableTo(typeof(Delegate)) || !found.Add(type))
                continue;
            var fields = isOpened(type) ? type.GetFields(Any | BindingFlags.Instance) : [];
            foreach (var part in fields.Select(field => field.FieldType).Concat(type.GenericTypeArguments))
                left.Push(part);
            if (type.HasElementType)
                left.Push(type.GetElementType());
        }
        return found;
    }
}
