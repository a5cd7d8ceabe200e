/*
 * Collects paths by reflection and then reads them through the data provider. Test first walks
 * each root model, and Walk calls itself for nested objects and list elements, adding a path for
 * each public field. Only when all paths are known does Test pass them to the provider, so the
 * walk itself doesn't depend on it.
 */
namespace Korvo.DevTools;

using System.Collections;
using System.Reflection;
using Korvo.App;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.Game.Rewards;
using Korvo.Logging;
using Korvo.Presentation;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>Reads every data path that starts at one of the main models. Errors appear in the log.</summary>
public sealed class DataServiceTest : Component
{
    readonly List<string> _paths = [];

    /// <summary>The objects that were already visited. Without this, references in a circle would never end.</summary>
    readonly HashSet<object> _entered = new(ReferenceEqualityComparer.Instance);
    IDataProvider _dataProvider;
    (string Name, object Model)[] _roots;

    [Inject]
    void Construct(
        IDataProvider dataProvider,
        Player player,
        DynamicConfig dynamicConfig,
        RewardModel rewardModel,
        ClientSettingsController clientSettings,
        NotificationController notifications,
        FlyResourceController flyResources,
        QuestData questData
    )
    {
        _dataProvider = dataProvider;
        // Each name becomes the first part of the paths below that model.
        _roots =
        [
            ("Player", player),
            ("Dynamic", dynamicConfig),
            ("RewardModel", rewardModel),
            ("Settings", clientSettings),
            ("Notifications", notifications),
            ("FlyResources", flyResources),
            ("QuestData", questData),
        ];
    }

    public void Test()
    {
        // Both collections must be emptied for a second run; otherwise the roots would count as
        // visited and nothing would be walked.
        _paths.Clear();
        _entered.Clear();
        foreach (var (name, model) in _roots)
            Walk(model, name);
        EngineConsole.Write($"Paths to data: {_paths.Count}");

        // The values are not used. This only shows whether reading them causes errors.
        foreach (string path in _paths)
            _dataProvider.GetData(path);
    }

    void Walk(object at, string path)
    {
        // An object that can be reached in two ways is walked only under the path that comes
        // first.
        if (at is null or string or int || !_entered.Add(at))
            return;
        foreach (var field in at.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            string inner = $"{path}.{field.Name}";
            _paths.Add(inner);
            // The path is recorded even if the value is null or is not entered. Fields of a value
            // type or an interface type end here.
            if (field.FieldType.IsClass && field.FieldType != typeof(string))
                Walk(field.GetValue(at), inner);
        }
        if (at is not IList elements)
            return;
        // An element adds no path of its own, only those of its fields. With the key 7, a field F
        // of an element in the list Player.L becomes Player.L.7.F.
        foreach (object element in elements)
            Walk(element, $"{path}.{GetKey(element)}");
    }

    /// <summary>
    /// The first public member marked as key names the element. For null, or without such a member,
    /// the part is empty.
    /// </summary>
    static string GetKey(object element) =>
        element
            ?.GetType()
            .GetMembers(BindingFlags.Public | BindingFlags.Instance)
            .FirstOrDefault(member => member.IsDefined(typeof(IsKeyAttribute), inherit: true)) switch
        {
            FieldInfo field => $"{field.GetValue(element)}",
            PropertyInfo property => $"{property.GetValue(element)}",
            _ => "",
        };
}
