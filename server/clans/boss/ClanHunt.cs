namespace Korvo.LocalServer;

/// <summary>
/// How often each member of a clan has wounded the boss who is there now. Only clans with people in them have one.
/// </summary>
public sealed class ClanHunt : SharedRecord
{
    public Dictionary<int, int> Wounds = [];

    public int Total => Wounds.Values.Sum();
}

/// <summary>What a player has of the bosses, whichever clan he is in.</summary>
public sealed class Hunter
{
    /// <summary>The number of the visit in which he has had his try.</summary>
    public int Fought = -1;

    /// <summary>How often he has wounded a boss in his last battle. Only kept for neighbours.</summary>
    public int? LastWounds;

    /// <summary>The number of the last visit in which he has fought or made anything at all.</summary>
    public int Played = -1;

    /// <summary>The id of his last battle.</summary>
    public string Battle;

    /// <summary>The level of the chest that waits for him; 0 for none.</summary>
    public int Chest;

    /// <summary>All that he has done for his present clan.</summary>
    public int Wounds;
}
