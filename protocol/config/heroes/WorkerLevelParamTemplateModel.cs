namespace Korvo.Game.DTO;

/// <summary>What one level of a craftsman's trade costs and gives.</summary>
public sealed class WorkerLevelParamTemplateModel
{
    public int ExpNeeded;
    public int Level;
    public int Star;
    public int Effective;
    public int Mastery;
}
