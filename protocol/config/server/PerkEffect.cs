namespace Korvo.Protocol;

/// <summary>An effect of a perk, a spell or a special rule. The table perk-effects.txt explains the terms.</summary>
public sealed class PerkEffect
{
    public EffectTrigger When;

    /// <summary>1 for an effect on each occasion, 2 for every second one, and so on.</summary>
    public int Every = 1;
    public EffectKind Does;
    public EffectTarget Whom;
    public float Amount;

    /// <summary>The duration in seconds; 0 for the whole battle, or until the effect is used up.</summary>
    public int Seconds;

    /// <summary>The aura; null for the default in auras.txt. For damage, the ability that shows the damage.</summary>
    public string Aura;
}

public enum EffectTrigger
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

public enum EffectTarget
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

public enum EffectKind
{
    // Immediate effects.
    Damage,
    Heal,
    Restore,
    Energize,
    Hunt,

    // Movements: Push and Pull move the target, and the others move the unit to the target.
    Push,
    Pull,
    Leap,
    Blink,

    // Lasting effects.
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

    // Effects that end with the next hit, either by the unit or on it.
    Aim,
    Pierce,
    Ward,
    Foresee,
    Rekindle,
}

public static class EffectKinds
{
    extension(EffectKind kind)
    {
        /// <summary>Whether the effect moves the unit that causes it.</summary>
        public bool MovesOwner => kind is EffectKind.Hunt or EffectKind.Leap or EffectKind.Blink;
    }
}
