namespace Korvo.Protocol;

/// <summary>The bosses that clans fight together, and the chests for wounding them.</summary>
public sealed class ClanBossTables
{
    /// <summary>The bosses in their order. After the last boss, the first one returns.</summary>
    public List<ClanBossTemplate> Bosses = [];

    /// <summary>The chests, from the first level on.</summary>
    public List<ClanChestTemplate> Chests = [];
}

/// <summary>A clan's boss.</summary>
public sealed class ClanBossTemplate
{
    public string Id;

    /// <summary>The id of the boss's arena in <see cref="BattleTables.Arenas"/>.</summary>
    public string Arena;
    public int Level;
    public int Power;

    /// <summary>How long the boss stays, in seconds.</summary>
    public int Seconds;

    /// <summary>The price of a battle against the boss.</summary>
    public List<ShortItemDto> Price = [];
}

/// <summary>A chest for all members of a clan. The clan fills these chests one after the other.</summary>
public sealed class ClanChestTemplate
{
    /// <summary>How often the whole clan must wound the boss to fill this chest and all before it.</summary>
    public int Wounds;
    public List<ChanceShortItemDto> Loot = [];
}
