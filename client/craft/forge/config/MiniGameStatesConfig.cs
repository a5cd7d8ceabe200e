namespace Korvo.MiniGame;

using Korvo.Settings.Content;

/// <summary>The texts of the stages of forging.</summary>
public sealed class MiniGameStatesConfig
{
    public List<MiniGameStateConfig> States = [];
}

public sealed class MiniGameStateConfig : ISearchable, IShowable
{
    /// <summary>The id of the stage, as the scenario reports it.</summary>
    public string StateId = "";
    public string StateNameKey = "";

    /// <summary>The hint that is shown after the description of a step.</summary>
    public string HitDescriptionKey = "";

    [Unused]
    public bool IsNeedUseHint;
    public bool IsUseTemperatureBar;

    [Unused]
    public string[] ReturnPropertyNames() => [StateId];

    [Unused]
    public string[] ReturnStringArray() => ["StateId", "LocalizationKey", "ProgressImage"];
}
