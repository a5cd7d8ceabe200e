namespace Korvo.Presentation;

using Korvo.Engine;

public enum ImpactTimeType
{
    Spawn,
    Active,
    Destroing,
}

/// <summary>An effect that stays where it is, and hits when it comes to a stage.</summary>
public sealed class SimpleDamageFxBehaviour : BaseFxBehaviour
{
    [Authored]
    ImpactTimeType _impactTimeType;

    protected override void ChangeStage(FxStage stage)
    {
        base.ChangeStage(stage);
        if (stage == FxStage.Spawn + (int)_impactTimeType)
            ReportImpact();
    }
}
