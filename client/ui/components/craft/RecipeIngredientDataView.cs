namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.GrindBattles;

/// <summary>
/// Shows an ingredient as "have/need". A missing ingredient looks different if the heroes can fetch it from an
/// expedition.
/// </summary>
public sealed class RecipeIngredientDataView : ResourceDataView
{
    [Authored("grindText")]
    Label _fastGrindText;

    [Authored("plain")]
    SceneObject[] _hideOnFastGrind;

    [Authored("grind")]
    SceneObject[] _showOnFastGrind;
    GrindBattlesStorage _grindBattlesStorage;
    bool _recipeFastGrindAvailable;

    [Inject]
    void Construct(GrindBattlesStorage grindBattlesStorage) => _grindBattlesStorage = grindBattlesStorage;

    /// <param name="available">Whether the heroes can fetch everything that the recipe lacks.</param>
    public void SetAvailableFastGrind(bool available)
    {
        _recipeFastGrindAvailable = available;
        bool isInjected = _grindBattlesStorage != null;
        if (isInjected)
            UpdateData();
    }

    protected override void SetOutput(object obj)
    {
        base.SetOutput(obj);
        if (obj is not ItemBase item)
            return;

        bool isEnough = _player.ArtifactsStorage.IsHaveItem(item, out long have, compareVisualIdForArtifacts: false);
        bool isFastGrind =
            _recipeFastGrindAvailable && !isEnough && _grindBattlesStorage.FastGrindLogic.IsAvailableFastGrind(item);
        _fastGrindText.Text = $"{ConvertToShortDigits(have)}/{item.ItemCount}";
        foreach (var part in _hideOnFastGrind)
            part.SetActive(!isFastGrind);
        foreach (var part in _showOnFastGrind)
            part.SetActive(isFastGrind);
    }
}
