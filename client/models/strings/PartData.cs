namespace Korvo.Game.Controllers;

using System.Text;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>A part of a character model. It can be converted to a section of a model string.</summary>
public sealed partial class PartData
{
    /// <summary>The key of the part in the database.</summary>
    public string ModelName;

    /// <summary>The address to load. If it is empty, <see cref="ModelName"/> is used.</summary>
    public string ModelToLoad;
    public List<ColorData> ColorData = [];
    public float MainMaskSmoothnessMultiplier = 1;
    public string BaseMorphLevel;
    public List<CustomMeshmorph> CustomMeshmorphs = [];

    /// <summary>Whether the character wears a cloak.</summary>
    public bool CloakMeshmorph;
    public string VisorMeshmorphName;
    public bool IsWoman;

    /// <summary>Whether the character wears a helmet.</summary>
    public bool HelmetMeshmorph;
    public RarityInfo RarityInfo;

    /// <summary>The name of the slot, from the enum of the same name, as it stands in the model string.</summary>
    public string PrefabType;
    public List<HSVColorData> SkinColors = [];
    public PatternDatas PatternDatas;

    /// <summary>
    /// Creates a copy with its own lists of colours and morphs. It shares all other objects, which never change.
    /// </summary>
    public PartData Copy()
    {
        var copy = (PartData)MemberwiseClone();
        copy.ColorData = [.. ColorData];
        copy.CustomMeshmorphs = [.. CustomMeshmorphs];
        return copy;
    }

    [Unused]
    public string GetSourceString()
    {
        var builder = new StringBuilder();
        GetSourceString(builder);
        return builder.ToString();
    }

    /// <summary>Appends the part in the format that <see cref="GetPartData"/> reads.</summary>
    public void GetSourceString(StringBuilder builder)
    {
        builder.Append(ModelName);
        AppendField(";m:", BaseMorphLevel);
        if (CustomMeshmorphs.Count > 0)
            builder.Append(";cm:");
        foreach (var morph in CustomMeshmorphs)
            builder.Append(morph.MeshmorphId).Append(',').AppendNumber(morph.MeshmorphWeight).Append(',');
        if (CloakMeshmorph)
            builder.Append(";l:1");
        if (HelmetMeshmorph)
            builder.Append(";hm:1");
        AppendField(";v:", VisorMeshmorphName);
        AppendField(";pt:", PrefabType);
        AppendField(";mtl:", ModelToLoad);
        foreach (var layer in ColorData)
            layer.ToString(builder.Append(';'));
        if (IsWoman)
            builder.Append(";w:1");
        if (RarityInfo?.RaritySetData != null)
            RarityInfo.ToString(builder.Append(';'));
        foreach (var tint in SkinColors)
            tint.ToString(builder.Append(';'));
        builder.Append(PatternDatas?.ToString()); // It begins with a semicolon.
        builder.Append(";s:").AppendNumber(MainMaskSmoothnessMultiplier);

        void AppendField(string key, string value)
        {
            if (!string.IsNullOrEmpty(value))
                builder.Append(key).Append(value);
        }
    }
}
