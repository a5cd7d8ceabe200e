namespace Korvo.Game.DTO;

/// <summary>A craft in progress: a single one, or a chain of crafts that also makes the ingredients.</summary>
public sealed class CraftDto
{
    public string HouseType;
    public string Uid;
    public string CraftId;

    /// <summary>When <see cref="Progress"/> was measured, in Unix seconds.</summary>
    public int ProgressTime;

    /// <summary>The work that was done at <see cref="ProgressTime"/>.</summary>
    public float Progress;

    /// <summary>When the craft will be finished, in Unix seconds.</summary>
    public int VisibleEndTime;
    public string CatalystItem;
    public bool IsOffered;
    public string OfferId;
    public CraftType Type;

    /// <summary>The work of the whole craft.</summary>
    public float TotalProgressNeed;

    /// <summary>The work until a chain stops to let the player decide; without a stop, the whole work.</summary>
    public float IntermediateProgressNeed;

    /// <summary>What the player can take at the stop of a chain instead of continuing.</summary>
    public List<ShortItemDto> IntermediateCraftReward;

    /// <summary>Copies the progress of a newer record, after the craft was sped up.</summary>
    public void UpdateData(CraftDto other)
    {
        ProgressTime = other.ProgressTime;
        Progress = other.Progress;
        VisibleEndTime = other.VisibleEndTime;
        IntermediateProgressNeed = other.IntermediateProgressNeed;
    }
}

public enum CraftType
{
    SIMPLE = 0,
    COMPLEX = 1,
}
