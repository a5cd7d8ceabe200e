/*
 * Passes its own completion callback to the shader cache, so the task ends when the cache calls
 * it.
 */
namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Core;

public sealed class LoadShadersAndTexturesTask(GameMessenger gameMessenger, ShaderCache shaderCache)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        shaderCache.LoadResources(TaskComplete);
    }
}
