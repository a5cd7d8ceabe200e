/*
 * Decides whether a set of dye colours applies to an item, either by its id or by its type.
 * DyeConfig tries the ids of all its sets before the types. Both overloads pass their decision to
 * TryGetColors, which fills the outputs.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;

/// <summary>The colours that a dye gives to certain items.</summary>
public sealed class ColorSetData : ConfigEntry
{
    public List<string> CompatibleItems = [];
    public bool IsPvpCompatibleItems;
    public List<ArtifactType> CompatibleTypes = [];
    public List<ColorData> ColorDatas = [];

    [Unused]
    public bool UseOverrideColorMask;
    public ContentReference ColorMask;

    /// <summary>
    /// Built from CompatibleItems at the first search by id; later changes to that list have no
    /// effect.
    /// </summary>
    HashSet<string> _compatibleItemsMap;

    public bool GetColorData(string artifactId, out List<ColorData> colorData, out ContentReference maskOverride) =>
        TryGetColors(
            (_compatibleItemsMap ??= CompatibleItems.ToSet("dye color set")).Contains(artifactId),
            out colorData,
            out maskOverride
        );

    /// <summary>
    /// The PvP flags must be equal: a set for PvP does not cover a listed type outside PvP.
    /// </summary>
    public bool GetColorData(
        ArtifactType artifactType,
        bool isPvp,
        out List<ColorData> colorData,
        out ContentReference maskOverride
    ) =>
        TryGetColors(
            isPvp == IsPvpCompatibleItems && CompatibleTypes.Contains(artifactType),
            out colorData,
            out maskOverride
        );

    /// <summary>
    /// Hands out the set's own list, so callers must not change it. Both outputs are null if the
    /// set does not apply.
    /// </summary>
    bool TryGetColors(bool applies, out List<ColorData> colorData, out ContentReference maskOverride)
    {
        colorData = applies ? ColorDatas : null;
        maskOverride = applies ? ColorMask : null;
        return applies;
    }
}
