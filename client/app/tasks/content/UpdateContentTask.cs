/*
 * Works in two steps: it asks the content system which catalogues have changed, then updates just
 * those. An empty list completes the task without an update, and a failure in either step ends it
 * with the same error text. The shared exception handler can also report an error, from Start
 * until Dispose.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;

/// <summary>
/// Updates the catalogues that were downloaded but not applied, for example because the program has ended in between.
/// </summary>
public sealed class UpdateContentTask(GameMessenger gameMessenger) : DownloadableTask(gameMessenger)
{
    ContentHandle _update;

    /// <summary>
    /// Before the second step there is no update handle, so the progress is 0 and the size is
    /// unknown.
    /// </summary>
    public override float Progress => _update?.Progress ?? 0;
    public override long? SizeToDownload => _update?.GetDownloadStatus().TotalBytes;

    public override void Start()
    {
        base.Start();
        ContentSystem.ExceptionHandler += OnContentFailed;
        var check = ContentSystem.CheckForCatalogUpdates();
        check.Completed += _ =>
        {
            // The status is tested first, so the list of catalogues is only read after a
            // successful check.
            if (check.Status != ContentStatus.Succeeded)
                Fail();
            else if (check.Result.Count == 0)
                TaskComplete();
            else
                Update(check.Result);
        };
    }

    public override void Dispose()
    {
        base.Dispose();
        ContentSystem.ExceptionHandler -= OnContentFailed;
    }

    void Update(IReadOnlyList<string> catalogs)
    {
        _update = ContentSystem.UpdateCatalogs(catalogs);
        _update.Completed += _ =>
        {
            if (_update.Status == ContentStatus.Succeeded)
                TaskComplete();
            else
                Fail();
        };
    }

    void Fail() => TaskError(TaskErrors.ContentUnavailable);

    void OnContentFailed(ContentHandle operation, Exception error) =>
        TaskError(TaskErrors.FormatContentError(operation, error));
}
