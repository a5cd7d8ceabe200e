namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>"OtherPlayerInfoModel": the player whose profile is open.</summary>
public sealed class OtherPlayerInfoModelSource(OtherPlayerInfoModel otherPlayer)
    : DataSource<OtherPlayerInfoModel>(otherPlayer);
