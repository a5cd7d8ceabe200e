namespace Korvo.LocalServer;

/// <summary>What has reached somebody in one step. All of one id are the hits of one blow, skill or spell.</summary>
/// <param name="Id">That of its blow, if there was one.</param>
/// <param name="Target">Null for the landing of a spell, which may reach nobody.</param>
readonly record struct Fire(string Id, string Ability, Combatant Source, Combatant? Target, int WindUp = 0)
{
    public int Damage { get; init; }
    public int Heal { get; init; }
    public bool IsCritical { get; init; }
    public bool IsDodged { get; init; }
}
