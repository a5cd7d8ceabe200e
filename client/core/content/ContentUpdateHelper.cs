namespace Korvo.Core.Content;

using Korvo.App;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>
/// Finds the content that the player needs for the current stage, and decides whether a download must be confirmed.
/// </summary>
public sealed class ContentUpdateHelper(
    GameMessenger gameMessenger,
    ResourceCatalogSettings resourceCatalogSettings,
    IPrefsStorageController prefsController,
    SpecialReactiveProperty<ClientConfigs> clientConfigs
) : IInitializable, IDisposable
{
    /// <summary>The largest download that starts without a question, in bytes.</summary>
    const long MaxSizeWithoutQuestion = 1_048_576;

    /// <summary>The labels of the content that each stage adds.</summary>
    public static readonly IReadOnlyList<string[]> Stages =
    [
        ["Tutorial"],
        ["Chapters_2_3"],
        ["Chapters_4_5", "Labyrinth"],
        ["Chapters_6_8"],
        ["MainContent"],
    ];

    public static int LastStage => Stages.Count - 1;

    public void Initialize() => gameMessenger.Subscribe<VersionUpdatedSignal>(VersionUpdated);

    public void Dispose() => gameMessenger.Unsubscribe<VersionUpdatedSignal>(VersionUpdated);

    /// <summary>The content labels for the stored stage (<see cref="PlayerPrefsConst.PLAYER_STAGE"/>).</summary>
    public string[] GetCurrentLabels() => GetLabelsForStage(prefsController.GetInt(PlayerPrefsConst.PLAYER_STAGE, 0));

    /// <summary>
    /// The content labels for this stage and all earlier ones. From stage 1 on, also the label of the current city
    /// style.
    /// </summary>
    public string[] GetLabelsForStage(int stage)
    {
        string[] labels = [.. Stages.Take(stage + 1).SelectMany(added => added)];
        string city = stage > 0 ? GetCurrentCityLabel() : "";
        return city == "" ? labels : [.. labels, city];
    }

    public string GetCurrentCityLabel() => clientConfigs.Value?.CityConfig?.GetCurrentStyle()?.ContentTag ?? "";

    /// <summary>Checks whether so much content is missing that the player must be asked before the download.</summary>
    public void IsNeedToDownloadBundles(IReadOnlyList<string> labels, Action<bool> onFinish)
    {
        var size = ContentSystem.GetDownloadSize(labels);
        size.Completed += _ => onFinish(size.Result > MaxSizeWithoutQuestion);
    }

    /// <summary>
    /// Prepares for the content of a new version: deletes the catalogue, so that it is downloaded again, and allows the
    /// question about additional content again.
    /// </summary>
    void VersionUpdated(VersionUpdatedSignal signal)
    {
        prefsController.SaveInt(PlayerPrefsConst.ASK_ABOUT_ADDITIONAL_DOWNLOAD, 1);
        resourceCatalogSettings.DeleteLocalFiles();
    }
}
