namespace Korvo.Protocol;

/// <summary>
/// One thing that a perk, a spell or a special rule does in a battle. The table perk-effects.txt explains the words.
/// </summary>
public sealed class PerkEffect
{
    public Occasion When;

    /// <summary>2 or more if it only comes with every second, third... occasion.</summary>
    public int Every = 1;
    public Deed Does;
    public Whom Whom;
    public float Amount;

    /// <summary>How long it lasts; 0 for the whole battle, or until it is used up.</summary>
    public int Seconds;

    /// <summary>
    /// The aura that shows it, if not the first that auras.txt has for the deed; of a damage without a gesture, the
    /// ability.
    /// </summary>
    public string Aura;
}

public enum Occasion
{
    Start,
    Skill,
    SkillHit,
    Hit,
    Critical,
    Healing,
    Struck,
    Wounded,
    Burst,
}

public enum Whom
{
    Self,
    Other,
    BesideOther,
    AroundOther,
    OneMore,
    TwoMore,
    Friends,
    FriendsBehind,
    WeakestFriend,
    Foes,
    FoesNear,
    WeakestFoe,
    FarthestFoe,
    Everyone,
}

public enum Deed
{
    // Done at once.
    Damage,
    Heal,
    Restore,
    Energize,
    Hunt,

    // Moves somebody: away from the doer, to his side, or the doer himself to the other's side, through the air or
    // unseen.
    Push,
    Pull,
    Leap,
    Blink,

    // Lasting.
    Stun,
    Root,
    Slow,
    Haste,
    Frenzy,
    Dash,
    Hide,
    Draw,
    Guard,
    Shelter,
    Brace,
    Burn,
    Mend,
    Bless,
    Sharpen,
    Lengthen,
    Rage,

    // Used up by the next blow that is dealt or taken.
    Aim,
    Pierce,
    Ward,
    Foresee,
    Rekindle,
}

public static class Deeds
{
    extension(Deed deed)
    {
        /// <summary>Whether the deed takes the doer elsewhere.</summary>
        public bool IsWay => deed is Deed.Hunt or Deed.Leap or Deed.Blink;
    }
}
