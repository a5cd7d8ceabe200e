/*
 * Turns a marker on for an item that is neither a weapon nor a shield and that ArtifactsStorage
 * does not recommend with the currently selected weapon type; any other bound value, null
 * included, turns it off.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;

/// <summary>Marks armour and jewellery that is not recommended for the hero's weapon.</summary>
public sealed class EquipmentDataView : AbstractDataView
{
    [Authored("mark")]
    SceneObject _controlledObject;
    ArtifactsStorage _artifactsStorage;

    [Inject]
    void Construct(ArtifactsStorage artifactsStorage) => _artifactsStorage = artifactsStorage;

    protected override void SetOutput(object obj) =>
        _controlledObject.SetActive(
            obj is ItemArtifact { IsWeapon: false, ArtifactType: not ArtifactType.Wpn_Shield } gear
                && !_artifactsStorage.IsItemRecommendedWithWeapon(
                    _artifactsStorage.SelectedWeaponType,
                    gear.ArtifactType
                )
        );
}
