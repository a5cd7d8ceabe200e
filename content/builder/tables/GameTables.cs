namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>
/// What the tables become: the server's configuration, what only the server knows, and how the client shows it all.
/// </summary>
public sealed class GameTables
{
    public DynamicConfig Config { get; } = new();
    public ServerTables Server { get; } = new();

    /// <summary>How people and gear look.</summary>
    internal Figures Figures { get; init; }

    /// <summary>What it costs to finish an hour of work at once.</summary>
    public List<ShortItemDto> HourOfWork { get; set; } = [];

    /// <summary>What things sound like when they set out for the inventory.</summary>
    public string CollectSound { get; set; }

    /// <summary>What things sound like when they arrive in the inventory.</summary>
    public string CollectedSound { get; set; }

    /// <summary>In the form of the client's asset "AvatarConfig".</summary>
    public object Portraits { get; set; }

    /// <summary>The pictures of all that recipes can make, by its ids.</summary>
    public Dictionary<string, string> Icons { get; } = [];

    /// <summary>Scripts of tutorials, by their names.</summary>
    public SortedDictionary<string, string> Scripts { get; } = new(StringComparer.Ordinal);

    /// <summary>The client's tables, in the form of its asset "ClientConfigs": by table and list.</summary>
    public SortedDictionary<string, SortedDictionary<string, object>> Client { get; } =
        new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Adds a row to a list of a client table; its members are named as in the client.</summary>
    public void Show(string table, string list, object row)
    {
        var lists = Members(table);
        if (!lists.TryGetValue(list, out var rows))
        {
            rows = new List<object>();
            lists[list] = rows;
        }
        ((List<object>)rows).Add(row);
    }

    /// <summary>Sets a single value of a client table.</summary>
    public void Set(string table, string member, object value) => Members(table)[member] = value;

    SortedDictionary<string, object> Members(string table)
    {
        if (!Client.TryGetValue(table, out var members))
        {
            members = new(StringComparer.Ordinal);
            Client[table] = members;
        }
        return members;
    }
}
