namespace Korvo.LocalServer;

/// <param name="Enemies">The units of team two that no player leads.</param>
/// <param name="Special">A special rule for this round, or null.</param>
public sealed record Round(ArenaMap Map, List<Fighter> Enemies, BattleModification? Special = null);
