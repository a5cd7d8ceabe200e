namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Has packs downloaded into another folder from now on. Those in the old one are still read.</summary>
public sealed class UpdateDefaultCache(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    string _cachePath;

    public UpdateDefaultCache Init(string cachePath)
    {
        _cachePath = cachePath;
        return this;
    }

    public override void Start()
    {
        base.Start();
        Directory.CreateDirectory(_cachePath);
        ContentSystem.Provider.DownloadTo(_cachePath);
        TaskComplete();
    }
}
