namespace Korvo.UI;

using Korvo.MiniGame;

/// <summary>"MiniGameRequestsStorage": what can be made by hand.</summary>
public sealed class MiniGameRequestsStorageSource(MiniGameRequestsStorage offers)
    : DataSource<MiniGameRequestsStorage>(offers);
