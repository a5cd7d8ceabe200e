namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>
/// The data root "PublicPlayer": the heroes, items and buildings of the player whose profile is open.
/// </summary>
public sealed class PublicPlayerSource(PublicPlayer publicPlayer) : DataSource<PublicPlayer>(publicPlayer);
