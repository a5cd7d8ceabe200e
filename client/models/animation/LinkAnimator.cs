/*
 * Holds one controller reference per view and picks one by ModelType. AnimatorControllerLoader
 * asks a matching LinkAnimatorOverride first and turns to the link's default LinkAnimator if that
 * yields no correct reference.
 */
namespace Korvo.Settings.Models;

using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>The animator controller for each view.</summary>
public class LinkAnimator
{
    public ContentReference BattleAnimator;
    public ContentReference CityAnimator;
    public ContentReference CityWalkingAnimator;
    public ContentReference AvatarAnimator;
    public ContentReference ProfileAnimator;
    public ContentReference LabyrinthAnimator;
    public ContentReference LabyrinthMonsterAnimator;

    [Unused]
    public List<ContentReference> GetAllAssetReferences() =>
        [
            BattleAnimator,
            CityAnimator,
            CityWalkingAnimator,
            AvatarAnimator,
            ProfileAnimator,
            LabyrinthAnimator,
            LabyrinthMonsterAnimator,
        ];

    /// <summary>
    /// Battle and GrandTournament share a controller. A type without its own case gets
    /// CityAnimator, so a new ModelType needs a case here if it is to use another one.
    /// </summary>
    public ContentReference GetAnimator(ModelType modelType) =>
        modelType switch
        {
            ModelType.Battle or ModelType.GrandTournament => BattleAnimator,
            ModelType.Avatar => AvatarAnimator,
            ModelType.Profile => ProfileAnimator,
            ModelType.CityWalking => CityWalkingAnimator,
            ModelType.Labyrinth => LabyrinthAnimator,
            ModelType.LabyrinthMonster => LabyrinthMonsterAnimator,
            _ => CityAnimator,
        };
}

/// <summary>
/// Other controllers for some models, such as women. A view without an override uses the default controller.
/// </summary>
public sealed class LinkAnimatorOverride : LinkAnimator
{
    public string Name = "";
}

/// <summary>
/// Selects the list that AnimatorLinkSettings.Find searches: WeaponLinks for Weapon, otherwise
/// MobLinks.
/// </summary>
public enum LinkAnimatorType
{
    Weapon,
    Mob,
}

/// <summary>
/// The override name matters only for weapon links, because MobLinkSetting has no overrides.
/// </summary>
public readonly record struct LinkAnimatorParameters(LinkAnimatorType LinkAnimatorType, string AnimatorOverrideName);
