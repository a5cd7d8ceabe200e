namespace Korvo.Presentation;

/// <summary>The stages of an effect during one use.</summary>
public enum FxStage
{
    Create,
    Spawn,
    Active,
    Destroing,
    Finished,
}
