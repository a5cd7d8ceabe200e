namespace Korvo.Game.DTO;

/// <summary>A worker of the player, who makes the crafts of a building faster.</summary>
public sealed class AccountWorkerModel
{
    public string Id;
    public string TemplateId;
    public int CooldownTimeEnd;
    public int MaxCooldownTime;
    public int Star;

    /// <summary>Where the worker works; no building when free.</summary>
    public string WorkBuildId;
    public int WorkSlotId;
    public List<string> Equip;
    public List<AccountWorkerParamModel> Parameters = [];
    public List<CharacteristicModel> CalculateParameters = [];

    /// <summary>A worker who has just been hired.</summary>
    public static AccountWorkerModel Beginner(WorkerTemplateDto template) =>
        new()
        {
            Id = template.Id,
            TemplateId = template.Id,
            Star = 1,
            Equip = [],
            CalculateParameters = Json.Copy(template.Parameters),
            Parameters =
            [
                .. new[] { WorkerParamType.Smith, WorkerParamType.Alchemist, WorkerParamType.General }.Select(
                    trade => new AccountWorkerParamModel { WorkerParamType = trade, Level = 1 }
                ),
            ],
        };
}

public sealed class AccountWorkerParamModel
{
    public WorkerParamType WorkerParamType;
    public int Exp;
    public int Level;
}

public enum WorkerParamType
{
    Smith = 0,
    Alchemist = 1,
    General = 2,
    Effective = 3,
}

public sealed class WorkerSlotDto
{
    public string BuildingType;
    public int SlotIndex;
}
