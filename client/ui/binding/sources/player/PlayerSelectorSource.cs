namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>The data root "PlayerSelector": the player whose data the profile screens show.</summary>
public sealed class PlayerSelectorSource(PlayerSelector playerSelector) : DataSource<PlayerSelector>(playerSelector)
{
    public override object Object => Model.CurrentPlayer;
}
