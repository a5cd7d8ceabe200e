/*
 * Gives the client one place for the labels of its content, the names of its models,
 * configurations and mesh morphs, and some path parts and version numbers. It also holds two
 * tables that turn an armour type into the suffix of a morph's name. The tables disagree for
 * leather and heavy armour, and just one has an entry for none, so a lookup must use the table
 * that belongs to the model part. Both are static dictionaries that remain writable, so a change
 * by one caller would be seen by all. The constants are compiled into the code that uses them, so
 * another assembly keeps the old value until it is rebuilt.
 */
namespace Korvo.Const;

/// <summary>The labels and addresses of content, and the names of models and configurations.</summary>
public static class ResourceConst
{
    public const string MAIN_CONTENT_LABEL = "MainContent";
    public const string TUTORIAL_CONTENT_LABEL = "Tutorial";
    /// <summary>
    /// The three chapter labels divide chapters 2 to 8 without a gap or an overlap, in groups of
    /// unequal size: chapter 5 belongs to Chapters_4_5, chapter 6 to Chapters_6_8. A group's number
    /// therefore can't be calculated by a plain division.
    /// </summary>
    public const string CHAPTER2_3_CONTENT_LABEL = "Chapters_2_3";
    public const string CHAPTER4_5_CONTENT_LABEL = "Chapters_4_5";
    public const string CHAPTER6_8_CONTENT_LABEL = "Chapters_6_8";
    public const string LABYRINTH_CONTENT_LABEL = "Labyrinth";
    public const string LOCAL_CONTENT_LABEL = "Local";
    public const string SHADER_VARIANTS_COLLECTION = "ShaderVariants";
    public const string CONFIG_LABEL = "Config";
    public const string DUMMY_UNIT_CITY = "DummyUnit_city";
    public const string DUMMY_UNIT_CITY_WALKING = "DummyUnit_city_walking";
    public const string DUMMY_UNIT_AVATAR = "DummyUnit_avatar";
    /// <summary>
    /// The value is spelled with "battle", unlike the constant's name, so a search for one doesn't
    /// find the other.
    /// </summary>
    public const string DUMMY_UNIT_BATLLE = "DummyUnit_battle";
    public const string DUMMY_UNIT_BATLLE_GT = "DummyUnit_battle_gt"; // for the grand tournament
    public const string DUMMY_UNIT_GHOST = "DummyUnit_ghost";
    public const string DUMMY_UNIT_DIALOG = "DummyUnit_dialog";
    public const string DUMMY_UNIT_LABYRINTH = "DummyUnit_labyrinth";
    public const string DUMMY_UNIT_LABYRINTH_MONSTER = "DummyUnit_labyrinth_monster";
    /// <summary>
    /// Five parts separated by semicolons: the model's name, equal to MYSTERIOUS_UNIT, then four
    /// equal groups of "c:" and three numbers separated by commas. The numbers use a decimal point,
    /// so parse them with the invariant culture.
    /// </summary>
    public const string MYSTERIOUS_BODY_UNIT = "chr_mob_mysterious_knight;c:0.5,1,1;c:0.5,1,1;c:0.5,1,1;c:0.5,1,1";
    public const string GAME_CONFIG_NAME = "GameConfig_QA"; // for players, too
    public const string PREMIUM_CHECKPOINTS_CONFIG_NAME = "PremiumPromoCheckpointsGroupsConfig";
    public const string LOG_CONFIG_NAME = "LogConfig";
    public const string AVATAR_CONFIG_NAME = "AvatarConfig";
    public const string UI_SETTINGS_NAME = "UISettings";
    public const string CLIENT_CONFIGS_NAME = "ClientConfigs";
    public const string MODEL_PART_SETTINGS_NAME = "ModelPartsSettings";
    public const string CITIZENS_CONFIG_NAME = "CitizensConfig";
    public const string ARTIFACTS_CONFIG_NAME = "ArtifactsConfig";
    public const string BUILDINGS_CONFIG_NAME = "BuildingsConfig";
    public const string AVATARS_PATH_NAME = "/Avatars/";
    public const int DEFAULT_PHOTO_VERSION = 0;
    public const string NO_CLOAK_MESHMORPH_NAME = "NC";
    public const string CLOAK_MESHMORPH_NAME = "Cloak";
    public const string VISOR_MESHMORPH_NAME = "Visor";
    public const string WOMAN_MESHMORPH_NAME = "f";
    public const string HELMET_MESHMORPH_NAME = "Helmet";
    public const string DEFAULT_PVP_ARENA_NAME = "Scene_BattleArena_Tournament_Field_Bronze";
    public const string PLATFORM_RESOURCE_DEFAULT_PATH_NAME = "/Platform/";

    /// <summary>The types of armour. Other model parts change their shape to fit over them.</summary>
    public enum MorphArmorType
    {
        /// <summary>
        /// Has an entry only in CloakMorphArmorTypePostfix. The indexer of MorphArmorTypePostfix
        /// throws a KeyNotFoundException for it, so check for it first or use TryGetValue.
        /// </summary>
        none = 0,
        Cloth = 1,
        /// <summary>
        /// The suffix is a capital "L" in MorphArmorTypePostfix but a small "l" for cloaks. An
        /// ordinal comparison of names keeps the two apart.
        /// </summary>
        Leather = 2,
        Chain = 3,
        /// <summary>
        /// Adds nothing in MorphArmorTypePostfix, so the plain morph name is the one for heavy
        /// armour, while cloaks get "h".
        /// </summary>
        Heavy = 4,
    }

    /// <summary>The suffix that each armour type adds to the name of a morph.</summary>
    public static readonly Dictionary<MorphArmorType, string> MorphArmorTypePostfix = new()
    {
        [MorphArmorType.Cloth] = "c",
        [MorphArmorType.Leather] = "L",
        [MorphArmorType.Chain] = "m",
        [MorphArmorType.Heavy] = "",
    };

    /// <summary>The suffix that each armour type adds to the name of a cloak's morph.</summary>
    public static readonly Dictionary<MorphArmorType, string> CloakMorphArmorTypePostfix = new()
    {
        [MorphArmorType.none] = "",
        [MorphArmorType.Cloth] = "c",
        [MorphArmorType.Leather] = "l",
        [MorphArmorType.Chain] = "m",
        [MorphArmorType.Heavy] = "h",
    };

    // ---- unused ----

    public const int DEFAULT_CONTENT_VERSION = 0;
    public const string INITIAL_LABEL = "Initial";
    public const string DEV_CONTENT_LABEL = "DevContent";
    public const string WINTER_CITY_LABEL = "Winter_City";
    public const string SPRING_CITY_LABEL = "Spring_City";
    public const string SUMMER_CITY_LABEL = "Summer_City";
    public const string AUTUMN_CITY_LABEL = "Autumn_City";
    public const string NORMAL_CITY_LABEL = "Normal_City";
    public const string BASE_UNIT = "chr_basebody_male_01_prefab";
    public const string BASE_WORKER = "chr_mob_smith_prefab";
    public const string MYSTERIOUS_UNIT = "chr_mob_mysterious_knight";
    public const string DEFAULT_BODY_UNIT = "chr_basebody_male_01_prefab;c:0.5,1,1;c:0.5,1,1;c:0.5,1,1;c:0.5,1,1";
    public const string DEFAULT_BODY_WORKER = "chr_mob_smith_prefab;c:0.5,1,1;c:0.5,1,1;c:0.5,1,1;c:0.5,1,1";
    public const string CLAN_PATTERNS_CONFIG_NAME = "ClanPatternsConfig";
    public const string GAME_LOGO_MOVIE_MP4 = "LogoMovie";
    /// <summary>
    /// Negative, so it can't be equal to DEFAULT_CONTENT_VERSION or to a version counted up from
    /// it.
    /// </summary>
    public const int REMOVE_CONTENT_VERSION = -3;
    public const string UNIVERSAL_MESHMORPH_NAME = "universal";
    /// <summary>
    /// The pattern brings its own slash, so the argument needs none at its end: "a/b" gives
    /// "a/b/Images", but "a/b/" gives "a/b//Images".
    /// </summary>
    public const string PLATFORM_RESOURCE_IMAGE_PATH_FORMAT = "{0}/Images";
    public const string PLATFORM_RESOURCE_WITGET_PATH_FORMAT = "{0}/Widget";
}
