namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>
/// The result of the tables: the server's configuration, the rules that only the server knows, and the tables of the
/// client.
/// </summary>
public sealed class GameTables
{
    public DynamicConfig Config { get; } = new();
    public ServerTables Server { get; } = new();

    /// <summary>The looks of people and gear.</summary>
    internal AppearanceBuilder Appearance { get; init; }

    /// <summary>The price for finishing one hour of work at once.</summary>
    public List<ShortItemDto> SpeedUpPricePerHour { get; set; } = [];

    /// <summary>The sound when an item starts to fly to the inventory.</summary>
    public string CollectStartSound { get; set; }

    /// <summary>The sound when an item arrives in the inventory.</summary>
    public string CollectEndSound { get; set; }

    /// <summary>The portraits and frames of players, in the format of the client's asset "AvatarConfig".</summary>
    public object Portraits { get; set; }

    /// <summary>The icons of everything that recipes can make, by id.</summary>
    public Dictionary<string, string> Icons { get; } = [];

    /// <summary>The scripts of tutorials, by name.</summary>
    public SortedDictionary<string, string> Scripts { get; } = new(StringComparer.Ordinal);

    /// <summary>The client's tables by table and list, in the format of its asset "ClientConfigs".</summary>
    public SortedDictionary<string, SortedDictionary<string, object>> Client { get; } =
        new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Adds a row to a list of a client table. Its members have the names that the client uses.</summary>
    public void AddClientRow(string table, string list, object row)
    {
        var lists = GetClientTable(table);
        if (!lists.TryGetValue(list, out var rows))
        {
            rows = new List<object>();
            lists[list] = rows;
        }
        ((List<object>)rows).Add(row);
    }

    public void SetClientValue(string table, string member, object value) => GetClientTable(table)[member] = value;

    SortedDictionary<string, object> GetClientTable(string table)
    {
        if (!Client.TryGetValue(table, out var members))
        {
            members = new(StringComparer.Ordinal);
            Client[table] = members;
        }
        return members;
    }
}
