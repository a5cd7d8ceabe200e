namespace Korvo.Game.DTO;

/// <summary>One level of a worker's skill.</summary>
public sealed class WorkerLevelParamTemplateModel
{
    /// <summary>The experience that takes the skill from the previous level to this one.</summary>
    public int ExpNeeded;
    public int Level;
    public int Star;

    /// <summary>The work per hour that the worker adds to a building's.</summary>
    public int Effective;
    public int Mastery;
}
