namespace Korvo.LocalServer;

/// <summary>What has reached somebody in one step.</summary>
/// <param name="Id">That of its blow, if there was one.</param>
readonly record struct Fire(string Id, string Ability, Combatant Source, Combatant Target, int WindUp = 0)
{
    public int Damage { get; init; }
    public int Heal { get; init; }
    public bool IsCritical { get; init; }
    public bool IsDodged { get; init; }
}
