namespace Korvo.Tasks;

/// <summary>The types of operations whose progress can be displayed.</summary>
public enum ProgressType
{
    None = 0,
    DownloadBundleTask = 1,
    AuthTask = 2,

    /// <summary>All steps of the start together.</summary>
    Loading = 3,

    /// <summary>A scene change, or the download of the content during the start.</summary>
    LoadingScene = 4,
    HouseUpgrade = 5,
}
