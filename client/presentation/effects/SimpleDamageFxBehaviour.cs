namespace Korvo.Presentation;

using Korvo.Engine;

public enum ImpactTimeType
{
    Spawn,
    Active,
    Destroing,
}

/// <summary>An effect that does not move, and hits when it reaches a certain stage.</summary>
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
