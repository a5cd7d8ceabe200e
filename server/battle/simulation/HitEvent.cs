namespace Korvo.LocalServer;

/// <summary>A hit on a unit in the current step. All hits by one attack, skill or spell have the same id.</summary>
/// <param name="Id">The id of the attack, skill or spell.</param>
/// <param name="Target">Null for the event that shows the spell or skill itself, which may hit nobody.</param>
readonly record struct HitEvent(string Id, string Ability, BattleUnit Source, BattleUnit? Target, int WindUpSteps = 0)
{
    public int Damage { get; init; }
    public int Heal { get; init; }
    public bool IsCritical { get; init; }
    public bool IsDodged { get; init; }
}

/// <summary>The attack, skill, spell or effect as which the client shows a hit.</summary>
/// <param name="Id">All hits with the same id are shown together.</param>
/// <param name="Ability">The row of ability-looks.txt that describes how the hit looks.</param>
readonly record struct HitCause(string Id, string Ability);
