namespace Korvo.Remote.RemoteData;

/// <summary>Changes the look of an item that a hero wears. Contains only the differences.</summary>
public sealed class AddCustomizationModel : RemoteRequest
{
    public string UnitId;
    public string ItemId;
    public List<SkinDetailsData> SkinDetails = [];
    public ColorDetailsData ColorDetails = new();
    public TransmogDetailsData TransmogDetails = new();
    public PatternDetailsData PatternDetails = new();
    public string PatternId;

    // These properties are also written to the JSON. Order 0 puts them after the id.
    [JsonProperty(Order = 0)]
    public bool IsHaveTransmog => TransmogDetails.TransmogId != null;

    [JsonProperty(Order = 0)]
    public bool IsHaveResettedItems =>
        TransmogDetails.ResetTransmog || ColorDetails.ResetColor || PatternDetails.ResetPattern;

    [JsonProperty(Order = 0)]
    public bool IsHaveDestroyedItems => IsHaveTransmog || IsHaveResettedItems;

    public bool IsSkinDetailsContainsType(List<string> customizationType) =>
        SkinDetails.Exists(s => customizationType.Contains(s.CustomizationType));
}

public sealed class SkinDetailsData
{
    public string SkinId;
    public string SkinTemplateId;
    public bool ResetSkin;

    /// <summary>The slot of the item that the skin is for. Only needed while the request is being built.</summary>
    [JsonIgnore]
    public string CustomizationType;
}

public sealed class ColorDetailsData
{
    public string ColorTemplateId;
    public int ColorIndexLayer;
    public bool ResetColor;
}

public sealed class TransmogDetailsData
{
    public string TransmogId;
    public string TransmogTemplateId;
    public bool ResetTransmog;
}

public sealed class PatternDetailsData
{
    public string PatternId;
    public bool ResetPattern;
}
