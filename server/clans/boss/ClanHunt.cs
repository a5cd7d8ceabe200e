namespace Korvo.LocalServer;

/// <summary>How often each member of a clan has wounded the current boss. Stored only for clans with players.</summary>
public sealed class ClanHunt : SharedRecord
{
    public Dictionary<int, int> Wounds = [];

    public int Total => Wounds.Values.Sum();
}

/// <summary>A player's fights against clan bosses, and his unopened chests from all his clans.</summary>
public sealed class ClanBossProgress
{
    /// <summary>The number of the last period in which the player has fought the boss.</summary>
    public int Fought = -1;

    /// <summary>How often the boss was wounded in the last battle. Only stored for bots.</summary>
    public int? LastWounds;

    /// <summary>The number of the last period in which the player has fought any battle or crafted anything.</summary>
    public int Played = -1;

    /// <summary>The id of the player's last battle against a boss.</summary>
    public string? Battle;

    /// <summary>The level of the chest that the player can open; 0 for none.</summary>
    public int Chest;

    /// <summary>The levels of further chests. Each becomes available when the one before it has been opened.</summary>
    public List<int> LaterChests = [];

    /// <summary>How often the player has wounded bosses for his current clan.</summary>
    public int Wounds;

    public void AddChest(int level)
    {
        if (Chest == 0)
            Chest = level;
        else
            LaterChests.Add(level);
    }

    /// <returns>The level of the chest that can be opened, or 0. The next chest takes its place.</returns>
    public int TakeNextChestLevel()
    {
        int chest = Chest;
        Chest = LaterChests.FirstOrDefault();
        LaterChests = [.. LaterChests.Skip(1)];
        return chest;
    }
}
