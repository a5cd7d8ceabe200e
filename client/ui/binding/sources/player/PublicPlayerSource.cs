namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>"PublicPlayer": the player whose profile is being looked at.</summary>
public sealed class PublicPlayerSource(PublicPlayer publicPlayer) : DataSource<PublicPlayer>(publicPlayer);
