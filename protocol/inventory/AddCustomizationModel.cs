namespace Korvo.Remote.RemoteData;

/// <summary>Changes the look of an item that a hero wears: only the differences are sent.</summary>
public sealed class AddCustomizationModel : RemoteRequest
{
    public string UnitId;
    public string ItemId;
    public List<SkinDetailsData> SkinDetails = [];
    public ColorDetailsData ColorDetails = new();
    public TransmogDetailsData TransmogDetails = new();
    public PatternDetailsData PatternDetails = new();
    public string PatternId;

    // These three are written too, after the id.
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

    /// <summary>The slot of the item that this is for; of use only while the request is put together.</summary>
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
