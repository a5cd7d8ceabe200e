namespace Korvo.Game.Player;

using Korvo.Core.DataProvider;

/// <summary>Selects whose profile the profile screens show: the player's own or that of another player.</summary>
[DataRoot("PlayerSelector")]
public sealed class PlayerSelector(Player player, PublicPlayer publicPlayer)
{
    public object CurrentPlayer { get; private set; } = player;

    [Unused]
    public void SetPlayerAsCurrentPlayer() => CurrentPlayer = player;

    [Unused]
    public void SetPublicPlayerAsCurrentPlayer() => CurrentPlayer = publicPlayer;
}
