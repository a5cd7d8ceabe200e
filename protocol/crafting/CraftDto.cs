namespace Korvo.Game.DTO;

/// <summary>A craft in progress.</summary>
public sealed class CraftDto
{
    public string HouseType;
    public string Uid;
    public string CraftId;

    /// <summary>The Unix second to which <see cref="Progress"/> belongs.</summary>
    public int ProgressTime;
    public float Progress;
    public int VisibleEndTime;
    public string CatalystItem;
    public bool IsOffered;
    public string OfferId;
    public CraftType Type;
    public float TotalProgressNeed;
    public float IntermediateProgressNeed;
    public List<ShortItemDto> IntermediateCraftReward;

    /// <summary>Takes over how far the craft has come, after something has sped it up.</summary>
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
