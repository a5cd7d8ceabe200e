namespace Korvo.UI;

using Korvo.Battle;

/// <summary>"PvPMatchmakingModel": the wait for a rated battle.</summary>
public sealed class PvPMatchmakingModelSource(PvPMatchmakingModel matchmaking)
    : DataSource<PvPMatchmakingModel>(matchmaking);
