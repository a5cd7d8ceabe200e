namespace Korvo.LocalServer;

/// <param name="Enemies">Who fights for team two without being led.</param>
/// <param name="Special">A rule that only this round has; may be null.</param>
public sealed record Round(ArenaMap Map, List<Fighter> Enemies, BattleModification? Special = null);
