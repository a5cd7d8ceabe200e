/*
 * Bundles the config, formulas, limits and controllers that items need into one object built from
 * its constructor's arguments. Looks and UISettings read their reactive property at each access,
 * so they follow later changes of its value, while the other properties keep returning the objects
 * given at construction.
 */
namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Settings;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>The services that items of all types use.</summary>
public sealed class ItemContext(
    DynamicConfig config,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    SpecialReactiveProperty<UISettings> uiSettings,
    Formulas formulas,
    CacheDataController cacheDataController,
    ItemFactory itemFactory,
    PlayerLimits playerLimits
)
{
    /// <summary>
    /// Shared by all contexts and returned while the property holds null, so UISettings itself is
    /// not null.
    /// </summary>
    static readonly UISettings NoSettings = new();

    public DynamicConfig Config => config;
    public ClientConfigs Looks => clientConfigs.Value;
    public UISettings UISettings => uiSettings.Value ?? NoSettings;
    public Formulas Formulas => formulas;
    public CacheDataController Cache => cacheDataController;
    public ItemFactory Factory => itemFactory;
    public PlayerLimits Limits => playerLimits;

    /// <summary>Creates a context without data, for placeholder objects.</summary>
    public static ItemContext Empty() => new(new(), new(new()), new(), new(), null, null, new());
}
