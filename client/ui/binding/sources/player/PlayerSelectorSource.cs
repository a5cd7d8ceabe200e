namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>
/// "PlayerSelector": the player whom the profile screens show, which may be another one at each look.
/// </summary>
public sealed class PlayerSelectorSource(PlayerSelector playerSelector) : DataSource<PlayerSelector>(playerSelector)
{
    public override object Object => Model.CurrentPlayer;
}
