/*
 * Supplies the first content of an account's documents: Account.Get picks one part, such as
 * Player.Deck, and stores it under its own name. An Account creates this object once, when a
 * document first needs it, and takes further parts from the same instance. Changes here do not
 * reach documents already stored.
 */
namespace Korvo.LocalServer;

/// <summary>The initial state of an account. The values here apply unless the tables contain others.</summary>
public sealed class NewPlayer
{
    /// <summary>
    /// ReplacedTutorialUnits makes VisibleHeroes return all heroes.
    /// </summary>
    public PlayerDTO Player = new()
    {
        AccountInfo = new()
        {
            Name = "Guest",
            Level = 1,
            ExpMax = 100,
            Avatar = "",
            Frame = "",
            SocialMedia = [],
            ABTestGroups = [],
            RateUsStars = [],
            tutorialStep = TutorialType.Finished,
            ReplacedTutorialUnits = true,
            customProperties = { ["tutorEnd"] = "1" },
        },
        CityHouses = [],
        Deck = [],
        SpellDeck = new() { DeckSlots = [] },
        PvPBattleInfo = new() { RegularPvpPrice = [], RatingPvpPrice = [] },
        Profile = new() { craftFavorite = [] },
        BuildingMasters = [],
    };

    /// <summary>
    /// With ResourceLimits empty, GetResourceLimit returns -1, which means no limit.
    /// </summary>
    public PlayerLimitClientView Limits = new()
    {
        SpellLimit = 1,
        InventorySizeLimit = 100,
        CraftSlotLimit = 1,
        HeroMaxLevelLimit = 10,
        WorkerMaxLevelLimit = 10,
        BattleHeroLimit = 3,
        ResourceLimits = [],
        TowerLimits = [],
        OpeningPvpRequirements = [],
        SpellScreenLimits = [],
        ShowEnergyLimits = [],
        ShowCatalystLimits = [],
        TutorFinishMission = [],
    };

    public SkinListCallbackModel Skins = new() { Skins = [], ItemsToHide = [] };
}
