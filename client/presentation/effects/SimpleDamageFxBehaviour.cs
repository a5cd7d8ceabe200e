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

        var impactStage = _impactTimeType switch
        {
            ImpactTimeType.Spawn => FxStage.Spawn,
            ImpactTimeType.Active => FxStage.Active,
            _ => FxStage.Destroing,
        };
        if (stage == impactStage)
            ReportImpact();
    }
}
