namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>The data root "OtherPlayerInfoModel": the public data of the player whose profile is open.</summary>
public sealed class OtherPlayerInfoModelSource(OtherPlayerInfoModel otherPlayer)
    : DataSource<OtherPlayerInfoModel>(otherPlayer);
