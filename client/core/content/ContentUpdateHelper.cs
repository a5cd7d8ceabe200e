namespace Korvo.Core.Content;

using Korvo.App;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>
/// Knows which content each stage of the player needs, and when it is worth asking before a download.
/// </summary>
public sealed class ContentUpdateHelper(
    GameMessenger gameMessenger,
    ResourceCatalogSettings resourceCatalogSettings,
    IPrefsStorageController prefsController,
    SpecialReactiveProperty<ClientConfigs> clientConfigs
) : IInitializable, IDisposable
{
    /// <summary>Up to here nobody is asked.</summary>
    const long SmallDownload = 1_048_576;

    public static readonly IReadOnlyDictionary<int, string[]> Stages = new Dictionary<int, string[]>
    {
        [0] = ["Tutorial"],
        [1] = ["Chapters_2_3"],
        [2] = ["Chapters_4_5", "Labyrinth"],
        [3] = ["Chapters_6_8"],
        [4] = ["MainContent"],
    };

    public static int LastStage => Stages.Count - 1;

    public void Initialize() => gameMessenger.Subscribe<VersionUpdatedSignal>(VersionUpdated);

    public void Dispose() => gameMessenger.Unsubscribe<VersionUpdatedSignal>(VersionUpdated);

    /// <summary>For the stage that the player has reached.</summary>
    public string[] GetCurrentLabels() => GetLabelsForStage(prefsController.GetInt(PlayerPrefsConst.PLAYER_STAGE, 0));

    /// <summary>
    /// For this stage and all before it; from stage 1 on also the city's style. A stage beyond the last needs no more
    /// than that one.
    /// </summary>
    public string[] GetLabelsForStage(int stage)
    {
        string[] labels = [.. Stages.Where(s => s.Key <= stage).OrderBy(s => s.Key).SelectMany(s => s.Value)];
        string city = stage > 0 ? GetCurrentCityLabel() : "";
        return city == "" ? labels : [.. labels, city];
    }

    public string GetCurrentCityLabel() => clientConfigs.Value?.CityConfig?.GetCurrentStyle()?.ContentTag ?? "";

    public void IsNeedToDownloadBundles(IReadOnlyList<string> labels, Action<bool> onFinish)
    {
        var size = ContentSystem.GetDownloadSize(labels);
        size.Completed += _ => onFinish(size.Result > SmallDownload);
    }

    /// <summary>
    /// Another program may bring other content: its catalogue is fetched anew, and the player asked again.
    /// </summary>
    void VersionUpdated(VersionUpdatedSignal signal)
    {
        prefsController.SaveInt(PlayerPrefsConst.ASK_ABOUT_ADDITIONAL_DOWNLOAD, 1);
        resourceCatalogSettings.DeleteLocalFiles();
    }
}
