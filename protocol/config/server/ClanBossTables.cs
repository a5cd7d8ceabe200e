namespace Korvo.Protocol;

/// <summary>The beasts that clans fight together, and the chests that their wounds fill.</summary>
public sealed class ClanBossTables
{
    /// <summary>The bosses, who come one after the other and then again from the first.</summary>
    public List<ClanBossTemplate> Bosses = [];

    /// <summary>The chests, from the first level on.</summary>
    public List<ClanChestTemplate> Chests = [];
}

/// <summary>A monster as a clan meets him.</summary>
public sealed class ClanBossTemplate
{
    public string Id;

    /// <summary>Where he is fought.</summary>
    public string Arena;
    public int Level;
    public int Power;

    /// <summary>How long he stays.</summary>
    public int Seconds;

    /// <summary>What it takes to fight him.</summary>
    public List<ShortItemDto> Price = [];
}

/// <summary>One of the chests that a clan fills, one after the other.</summary>
public sealed class ClanChestTemplate
{
    /// <summary>The wounds of the whole clan that fill this chest and all before it.</summary>
    public int Wounds;
    public List<ChanceShortItemDto> Loot = [];
}
