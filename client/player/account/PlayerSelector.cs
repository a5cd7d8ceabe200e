namespace Korvo.Game.Player;

using Korvo.Core.DataProvider;

/// <summary>
/// Decides whose profile the profile screens show: that of the player or that of the one he looks at.
/// </summary>
[DataRoot("PlayerSelector")]
public sealed class PlayerSelector(Player player, PublicPlayer publicPlayer)
{
    public object CurrentPlayer { get; private set; } = player;

    [Unused]
    public void SetPlayerAsCurrentPlayer() => CurrentPlayer = player;

    [Unused]
    public void SetPublicPlayerAsCurrentPlayer() => CurrentPlayer = publicPlayer;
}
