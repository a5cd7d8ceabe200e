namespace Korvo.Game.DTO;

/// <summary>One of the player's workers, who speed up the crafts of a building.</summary>
public sealed class AccountWorkerModel
{
    public string Id;
    public string TemplateId;

    /// <summary>When the worker can be moved again, in Unix seconds.</summary>
    public int CooldownTimeEnd;

    /// <summary>How long the worker cannot be moved after a move, in seconds.</summary>
    public int MaxCooldownTime;
    public int Star;

    /// <summary>The type of the building where the worker is; null or empty if he has no work.</summary>
    public string WorkBuildId;
    public int WorkSlotId;

    /// <summary>The ids of the items that the worker wears.</summary>
    public List<string> Equip;
    public List<AccountWorkerParamModel> Parameters = [];
    public List<CharacteristicModel> CalculateParameters = [];

    /// <summary>Creates the record of a worker who has just been hired.</summary>
    public static AccountWorkerModel CreateBeginner(WorkerTemplateDto template) =>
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
