namespace Korvo.Game.EconomicModifiers;

using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Tools;

/// <summary>An active modifier of the player: which value it changes, by how much and until when.</summary>
public sealed class BoostData
{
    [Unused]
    public EconomicModifierType ModifierType;

    /// <summary>The id of the modifier's template.</summary>
    public string BonusId;

    /// <summary>In seconds of the server's time.</summary>
    public long Start,
        Finish;
    public ModifierTargetType TargetType;
    public TargetScope TargetScope;
    public MathGroup MathGroup;
    public ModifierMathType EconomicMathType;

    /// <summary>The building, category, recipe or item that the modifier is for, or "all".</summary>
    public string TargetTemplateId;
    public double Value;
    public float Lifetime;
    public string Label;
    public ModificatorCategory Category;
    public int Limit;
    public string VisualId;
    public int TargetLevel;

    /// <summary>Whether the boost never expires.</summary>
    public bool IsPermament;

    public bool IsScrollBooster => Category == ModificatorCategory.time_scroll;
    public DateTimeOffset EndDateTime { get; private set; }
    public DateTimeOffset StartDateTime { get; private set; }
    public int RemainingsSeconds => GetRemainingSeconds();

    [Unused]
    public float NormalizedTime => GetNormalizedTime();
    public BoostData Self => this;

    /// <summary>
    /// Reads a modifier from the server. If its template is missing, the value is 0, and the modifier has no effect.
    /// </summary>
    public void Init(ModifierDto dto, DynamicConfig config)
    {
        BonusId = dto.TemplateId;
        Start = dto.StartTime;
        Finish = dto.EndTime;
        if (config.GetModifierConfig(dto.TemplateId) is { } found)
        {
            TargetType = found.TargetType;
            TargetScope = found.TargetScope;
            TargetTemplateId = found.TargetId;
            TargetLevel = found.TargetLevel;
            MathGroup = found.MathGroup;
            EconomicMathType = found.MathType;
            Value = dto.MathValue;
            Lifetime = found.ActionDuration;
            Label = found.Label;
            Category = found.Category;
            Limit = found.StackLimit;
            VisualId = found.VisualId;
        }
        else
        {
            VantorLog.LogError(LogCategory.PLAYER_STATE, $"Config for boost {dto.TemplateId} not found");
        }
        StartDateTime = TimeTools.GetLocalTime(Start);
        InitTime();
    }

    /// <summary>
    /// Converts the end to local time. Called again when the difference to the server's clock has changed.
    /// </summary>
    public void InitTime() => EndDateTime = TimeTools.GetLocalTime(Finish);

    public int GetRemainingSeconds() => IsPermament ? 0 : Math.Max(TimeTools.GetSecondsUntil(EndDateTime), 0);

    /// <summary>
    /// The remaining fraction of the duration, from 1 to 0. Always 1 if the modifier has no duration.
    /// </summary>
    [Unused]
    public float GetNormalizedTime() =>
        Finish == Start ? 1 : 1 - (float)((TimeTools.Now - StartDateTime).TotalSeconds / (Finish - Start));
}
