namespace Korvo.Protocol;

/// <summary>One thing that a perk does in a battle. The table perk-effects.txt explains the words.</summary>
public sealed class PerkEffect
{
    public Occasion When;

    /// <summary>Only on every second, third... occasion.</summary>
    public int Every = 1;
    public Deed Does;
    public Whom Whom;
    public float Amount;

    /// <summary>How long it lasts; 0 for the whole battle, or until it is used up.</summary>
    public int Seconds;
}

public enum Occasion { Start, Skill, SkillHit, Hit, Critical, Healing, Struck, Wounded }

public enum Whom { Self, Other, BesideOther, AroundOther, OneMore, TwoMore, Friends, FriendsBehind, WeakestFriend, Foes, FoesNear, WeakestFoe, FarthestFoe }

public enum Deed
{
    // Done at once.
    Damage, Heal, Restore, Energize, Hunt,

    // Lasting.
    Stun, Root, Slow, Haste, Frenzy, Dash, Hide, Draw, Guard, Burn, Mend, Bless, Sharpen, Lengthen,

    // Used up by the next blow that is dealt or taken.
    Aim, Pierce, Ward, Foresee, Rekindle,
}
