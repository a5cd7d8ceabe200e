namespace Korvo.LocalServer;

using System.Numerics;

/// <summary>
/// A blow, shot or healing, or the gesture of a skill, from the moment that the arm is raised until it arrives.
/// </summary>
sealed class Blow(string id, Combatant owner, Combatant target, int windUp)
{
    /// <summary>The ability with which healers help.</summary>
    public const string Heal = "heal";

    /// <summary>The ability that stands for harm by a perk, which has no gesture.</summary>
    public const string Harm = "thorns";

    /// <summary>The ability that stands for healing by a perk, which has no gesture.</summary>
    public const string Relief = "regen";

    /// <summary>In cells. A little more than one, so that it also reaches somebody who is just arriving beside its owner.</summary>
    const float BladeLength = 1.25f;

    public string Id => id;
    public Combatant Owner => owner;
    public Combatant Target => target;
    public bool IsHealing => target.Team == owner.Team;

    /// <summary>The client shows this blow as its owner's skill.</summary>
    public bool IsSkill { get; init; }

    /// <summary>A gesture strikes nobody by itself: what the skill does comes with it.</summary>
    public bool IsGesture { get; init; }

    /// <summary>The ability by which the client shows this blow.</summary>
    public string Ability
    {
        get
        {
            if (IsSkill)
                return owner.Fighter.Skill;
            return IsHealing ? Heal : owner.Fighter.Attack;
        }
    }

    /// <summary>
    /// Shots and healing follow their target. A blade does not: who steps out of its reach has dodged it.
    /// </summary>
    public bool FallsShort
    {
        get
        {
            if (owner.Fighter.IsShooter)
                return false;
            if (Field.SquaredDistance(owner, target) > 1)
                return true;
            return target.Fighter.Girth == 0 && Vector2.Distance(owner.Place, target.Place) > BladeLength;
        }
    }

    /// <summary>In steps. It is let go with the last of them.</summary>
    public int WindUp { get; } = windUp;

    /// <inheritdoc cref="WindUp"/>
    public int StepsLeft = windUp;

    /// <summary>Where a shot is, in cells.</summary>
    public Vector2 Position;
    public bool HasArrived;
}
