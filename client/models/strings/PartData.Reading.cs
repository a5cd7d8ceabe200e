/*
 * Turns model strings, or lists of existing parts, into new PartData objects and applies a hero's
 * overrides on the way. A string is split into items at the part separator, and each item into
 * fields at semicolons: the model name first, then keyed values. For each part, a transmog is
 * looked up by the original name, and dyes and patterns by the resulting name. An item that cannot
 * be read is logged and left out, while the other parts are kept.
 */
namespace Korvo.Game.Controllers;

using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Settings.Models;

// Reads parts from a model string or copies them, and applies a hero's dyes, transmogs and patterns.
public sealed partial class PartData
{
    /// <summary>Reads the parts of a model string, but not the first one, which only marks its start.</summary>
    public static List<PartData> GetLoadingParts(string data) => ParseParts(Items(data).Skip(1), overrides: null);

    /// <summary>Reads the parts of a model string, including the one that marks its start.</summary>
    public static List<PartData> GetAllLoadingParts(string data, ModelOverrideData modelOverrideData) =>
        ParseParts(Items(data), modelOverrideData);

    /// <summary>
    /// Returns new parts in the same order and leaves the names, colours and morphs of the given
    /// ones untouched, which matters because those can belong to the configuration.
    /// </summary>
    public static List<PartData> GetAllLoadingParts(List<PartData> partDatas, ModelOverrideData modelOverrideData) =>
        partDatas.ConvertAll(part => GetPartDataWithOverrides(part, modelOverrideData));

    public static string[] ConvertModelToParts(string modelData) =>
        [.. GetLoadingParts(modelData).Select(part => part.ModelName)];

    /// <summary>Returns null if the text is empty or invalid. The latter is logged.</summary>
    public static PartData GetPartData(string partCode, ModelOverrideData modelOverrideData)
    {
        // This is normal for an empty model string, which still splits into one empty item, so
        // nothing is logged.
        if (string.IsNullOrEmpty(partCode))
            return null;
        try
        {
            // For example, "a;m:x;c:#fff,#000" gives the name "a", a morph level "x" and the two
            // colours of layer 0.
            string[] fields = partCode.Split(';');
            var shownAs = modelOverrideData?.FindPartOverride(fields[0]);
            var part = CreatePart(shownAs?.TargetModelName ?? fields[0], modelOverrideData);
            // The fields must be read in their order, because the position of a "c" field among
            // its kind is its layer. Values cannot contain a colon, as only the text between the
            // first and the second one is used.
            foreach (string field in fields.AsSpan(1))
                part.ReadField(field.Split(':'), shownAs, modelOverrideData);
            return part;
        }
        catch (Exception e)
            when (e is FormatException or OverflowException or IndexOutOfRangeException or ArgumentOutOfRangeException)
        {
            VantorLog.LogError(
                LogCategory.RESOURCE_SYSTEM,
                $"PartData. Can't parse model format {partCode}\n{e.Message}"
            );
            return null;
        }
    }

    /// <summary>Copies a part with the overrides, but not its load address, rarity and patterns.</summary>
    public static PartData GetPartDataWithOverrides(PartData sourcePartData, ModelOverrideData modelOverrideData)
    {
        var source = sourcePartData;
        var shownAs = modelOverrideData?.FindPartOverride(source.ModelName);

        var part = CreatePart(shownAs?.TargetModelName ?? source.ModelName, modelOverrideData);
        // A dye goes before the colours of the transmog, and these before the part's own. The
        // source sets the number of layers: with two there, a transmog with four still gives two.
        for (int i = 0; i < source.ColorData.Count; i++)
            part.ColorData.Add(
                modelOverrideData?.FindColor(part.ModelName, i)
                    ?? shownAs?.TargetColorData?.ElementAtOrDefault(i)
                    ?? source.ColorData[i]
            );
        part.PrefabType = source.PrefabType;
        // The copy shares this list with its source, so adding a colour to one would change both.
        part.SkinColors = source.SkinColors;

        // The shape settings come entirely from the transmog or entirely from the source. A
        // mixture could apply morphs of one mesh to another.
        if (shownAs == null)
        {
            part.MainMaskSmoothnessMultiplier = source.MainMaskSmoothnessMultiplier;
            part.BaseMorphLevel = source.BaseMorphLevel;
            part.CustomMeshmorphs = CustomMeshmorph.Copy(source.CustomMeshmorphs);
            part.CloakMeshmorph = source.CloakMeshmorph;
            part.HelmetMeshmorph = source.HelmetMeshmorph;
            part.VisorMeshmorphName = source.VisorMeshmorphName;
            part.IsWoman = source.IsWoman;
        }
        else
        {
            part.MainMaskSmoothnessMultiplier = shownAs.MainMaskSmoothness;
            part.BaseMorphLevel = shownAs.BaseMorphLevel;
            part.CustomMeshmorphs = CustomMeshmorph.Copy(shownAs.CustomMeshmorphs);
            part.CloakMeshmorph = shownAs.CloakMeshmorph;
            part.HelmetMeshmorph = shownAs.HelmetMeshmorph;
            part.VisorMeshmorphName = shownAs.VisorMeshmorphName;
            part.IsWoman = shownAs.IsWoman;
        }
        return part;
    }

    static string[] Items(string data) => (data ?? "").Split(ModelText.PartSeparator);

    static List<PartData> ParseParts(IEnumerable<string> items, ModelOverrideData overrides) =>
        [.. items.Select(item => GetPartData(item, overrides)).Where(part => part != null)];

    /// <summary>
    /// The address and the patterns set here are only a start: "mtl" and "pattern" fields that are
    /// read later replace them.
    /// </summary>
    static PartData CreatePart(string name, ModelOverrideData overrides) =>
        new()
        {
            ModelName = name,
            ModelToLoad = name,
            PatternDatas = overrides?.FindPatterns(name),
        };

    /// <param name="field">The key, and the value if there is one.</param>
    void ReadField(string[] field, PartOverrideData shownAs, ModelOverrideData overrides)
    {
        // Unknown keys are ignored. A key whose value is needed but missing causes an exception,
        // and GetPartData then drops the part.
        switch (field[0])
        {
            case "m":
                // A transmog without a morph level must clear the one in the text. With "??", its
                // null would let the old level through.
                BaseMorphLevel = shownAs != null ? shownAs.BaseMorphLevel : field[1];
                break;
            case "cm" when shownAs != null:
                CustomMeshmorphs = CustomMeshmorph.Copy(shownAs.CustomMeshmorphs);
                break;
            case "cm":
                ReadMorphs(field[1].Split(','));
                break;
            case "l":
                // The comparison binds more tightly than "??", so the text is compared with "1"
                // only if there is no transmog.
                CloakMeshmorph = shownAs?.CloakMeshmorph ?? field[1] == "1";
                break;
            case "hm":
                HelmetMeshmorph = shownAs?.HelmetMeshmorph ?? field[1] == "1";
                break;
            case "v":
                VisorMeshmorphName = shownAs != null ? shownAs.VisorMeshmorphName : field[1];
                break;
            case "s":
                MainMaskSmoothnessMultiplier = shownAs?.MainMaskSmoothness ?? ModelText.ParseNumber(field[1]);
                break;
            case "pt":
                PrefabType = field[1];
                break;
            case "mtl":
                ModelToLoad = field[1];
                break;
            case "w":
                IsWoman = true;
                break;
            case "rarity":
                RarityInfo = RarityInfo.Parse(field[1]);
                break;
            case "sc":
                SkinColors.Add(HSVColorData.Parse(field[1]));
                break;
            case "pattern":
                PatternDatas = new(field[1]);
                // The exception makes GetPartData reject the whole part, not just the pattern.
                if (PatternDatas.Patterns.Count == 0)
                    throw new FormatException("The pattern is empty.");
                break;
            case "c":
                ColorData.Add(ReadColor());
                break;
        }

        ColorData ReadColor()
        {
            // The colours read so far give the index: the third "c" field finds two and is layer
            // 2.
            int layer = ColorData.Count;
            if (overrides?.FindColor(ModelName, layer) is { } dye)
                return dye;
            // The name needs its namespace here, because ColorData alone means this part's list.
            if (shownAs == null)
                return Controllers.ColorData.Parse(field[1]);
            return (shownAs.TargetColorData ?? [])[layer]; // Without this layer, the part is invalid.
        }
    }

    void ReadMorphs(string[] items)
    {
        // Names and weights alternate. GetSourceString ends the list with a comma, so
        // "a,50,b,100," splits into five items; the loop reads the pairs at 0 and 2 and stops
        // before the empty last one.
        for (int i = 0; i + 1 < items.Length; i += 2)
            CustomMeshmorphs.Add(
                new() { MeshmorphId = items[i], MeshmorphWeight = ModelText.ParseNumber(items[i + 1]) }
            );
    }
}
