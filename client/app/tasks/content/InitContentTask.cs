/*
 * Starts the content system and turns its result into the completion or failure of the task.
 * Errors raised through the shared exception handler are also reported, from Start until Dispose.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;

public sealed class InitContentTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        // Attached before Initialize, so that errors raised during the initialization are caught
        // too.
        ContentSystem.ExceptionHandler += OnContentFailed;
        ContentSystem.Initialize().Completed += operation =>
        {
            if (operation.Status == ContentStatus.Succeeded)
                TaskComplete();
            else
                TaskError(TaskErrors.ContentUnavailable);
        };
    }

    public override void Dispose()
    {
        base.Dispose();
        ContentSystem.ExceptionHandler -= OnContentFailed;
    }

    void OnContentFailed(ContentHandle operation, Exception error) =>
        TaskError(TaskErrors.FormatContentError(operation, error));
}
