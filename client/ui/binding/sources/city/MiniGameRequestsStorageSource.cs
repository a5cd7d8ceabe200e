namespace Korvo.UI;

using Korvo.MiniGame;

/// <summary>
/// The data root "MiniGameRequestsStorage": the items that the player can craft by hand in the mini-game.
/// </summary>
public sealed class MiniGameRequestsStorageSource(MiniGameRequestsStorage offers)
    : DataSource<MiniGameRequestsStorage>(offers);
