namespace Korvo.Tasks;

/// <summary>The types of operations whose progress can be displayed.</summary>
public enum ProgressType
{
    None = 0,
    DownloadBundleTask = 1,
    AuthTask = 2,
    Loading = 3,
    LoadingScene = 4,
    HouseUpgrade = 5,
}
