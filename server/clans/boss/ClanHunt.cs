namespace Korvo.LocalServer;

/// <summary>How often each member of a clan has wounded the boss who is there now. Only clans with people in them have one.</summary>
public sealed class ClanHunt : SharedRecord
{
    public Dictionary<int, int> Wounds = [];

    public int Total => Wounds.Values.Sum();
}

/// <summary>What a player has of the bosses, whichever clan he is in.</summary>
public sealed class Hunter
{
    /// <summary>The number of the visit in which his last battle began, and of the last in which he has fought one to its end.</summary>
    public int Entered = -1, Fought = -1;

    /// <summary>The level of the chest that waits for him; 0 for none.</summary>
    public int Chest;

    /// <summary>All that he has done for his present clan.</summary>
    public int Wounds;
}
