namespace Korvo.Presentation;

/// <summary>The life of one use of an effect.</summary>
public enum FxStage
{
    Create,
    Spawn,
    Active,
    Destroing,
    Finished,
}
