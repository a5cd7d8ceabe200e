namespace Korvo.LocalServer;

using System.Numerics;

/// <summary>An attack, a healing, or the animation of a skill, from its start until it reaches the target.</summary>
sealed class Attack(string id, BattleUnit owner, BattleUnit target, int windUp)
{
    /// <summary>The ability that the client shows when a healer heals.</summary>
    public const string HealAbility = "heal";

    /// <summary>The ability that the client shows for damage by a perk, which has no attack animation.</summary>
    public const string HarmAbility = "thorns";

    /// <summary>The ability that the client shows for healing by a perk, which has no attack animation.</summary>
    public const string RegenerationAbility = "regen";

    /// <summary>In cells. More than 1, to hit a target that is still moving to the cell beside the attacker.</summary>
    const float MeleeReach = 1.25f;

    public string Id => id;
    public BattleUnit Owner => owner;
    public BattleUnit Target => target;
    public bool IsHealing => target.Team == owner.Team;

    /// <summary>Whether the client shows this attack as the skill of its owner.</summary>
    public bool IsSkill { get; init; }

    /// <summary>Whether this is only the animation of a skill. The skill takes effect at its end.</summary>
    public bool IsSkillAnimation { get; init; }

    /// <summary>The id of the ability that the client shows for this attack.</summary>
    public string Ability
    {
        get
        {
            if (IsSkill)
                return owner.Fighter.Skill;
            return IsHealing ? HealAbility : owner.Fighter.Attack;
        }
    }

    /// <summary>Whether the target has left the reach of a melee attack. Shots and healing always arrive.</summary>
    public bool IsOutOfReach
    {
        get
        {
            if (owner.Fighter.IsShooter)
                return false;
            if (BattleGrid.SquaredDistance(owner, target) > 1)
                return true;
            return target.Fighter.Girth == 0 && Vector2.Distance(owner.Position, target.Position) > MeleeReach;
        }
    }

    /// <summary>The number of steps until the attack hits or its projectile leaves.</summary>
    public int WindUpSteps { get; } = windUp;

    /// <summary>The number of steps that are left of <see cref="WindUpSteps"/>.</summary>
    public int StepsLeft = windUp;

    /// <summary>The position of the projectile, in cells.</summary>
    public Vector2 Position;
    public bool HasArrived;
}
