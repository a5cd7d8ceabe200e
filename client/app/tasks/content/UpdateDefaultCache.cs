namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Changes the folder for downloaded packs. Packs in the old folder can still be read.</summary>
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
        ContentSystem.Provider.SetDownloadFolder(_cachePath);
        TaskComplete();
    }
}
