namespace Korvo.UI;

using Korvo.Battle;

/// <summary>The data root "PvPMatchmakingModel": the search for an opponent for a rated battle.</summary>
public sealed class PvPMatchmakingModelSource(PvPMatchmakingModel matchmaking)
    : DataSource<PvPMatchmakingModel>(matchmaking);
