/*
 * Holds one worker skill's progress, which WorkerUnit rebuilds on each data update before it asks
 * for the matching characteristic.
 */
namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>A skill of a worker, with its level and experience.</summary>
public sealed class WorkerLevelData
{
    public WorkerParamType ParamType;
    public int Level;
    public int Exp;
    public int ExpNeed;
    public string Icon = "";
    public CharacteristicItem CharacteristicItem;

    /// <summary>
    /// Without a next level WorkerUnit sets ExpNeed to 0; dividing by 1 then avoids NaN or
    /// infinity. 30 of 120 gives 0.25.
    /// </summary>
    public float ExpPercent => (float)Exp / Math.Max(ExpNeed, 1);
    public int[] ExpData => [Exp, ExpNeed];

    [Unused]
    public string ExpText => $"{Exp} / {ExpNeed}";

    /// <summary>
    /// Needs ParamType and Level first; an id missing in the config leaves CharacteristicItem
    /// unchanged.
    /// </summary>
    public void SetCharacteristicItem(DynamicConfig cfg)
    {
        string id = ParamType switch
        {
            WorkerParamType.Smith => "wrk_smith_mastery",
            WorkerParamType.Alchemist => "wrk_alchemist_mastery",
            _ => "wrk_general_mastery",
        };
        if (cfg.Characteristics.TryGetValue(id, out var config))
            CharacteristicItem = new() { Config = config, Values = [Level] };
    }
}
