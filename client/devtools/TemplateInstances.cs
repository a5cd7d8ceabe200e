namespace Korvo.DevTools;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>Instances of one template below a parent. They appear when the template has been loaded.</summary>
sealed class TemplateInstances
{
    readonly Transform _parent;
    readonly List<SceneObject> _instances = [];
    Template _template;
    int _count;
    Action<int, SceneObject> _fillInstance;

    public TemplateInstances(ContentReference template, Transform parent)
    {
        _parent = parent;
        ResourceManager.Instance.Load<Template>(template).AddTo(parent.Object).OnLoadComplete += task =>
        {
            _template = task.Handle.Result;
            // Shows what was requested while the template was loading.
            if (_parent.Object.IsAlive)
                Show(_count, _fillInstance);
        };
    }

    public IReadOnlyList<SceneObject> All => _instances;

    /// <summary>Replaces all instances by new ones.</summary>
    public void Show(int count, Action<int, SceneObject> fill)
    {
        _count = count;
        _fillInstance = fill;
        _instances.ForEach(old => old.Destroy());
        _instances.Clear();
        if (_template == null)
            return;

        for (int i = 0; i < count; i++)
        {
            var instance = _template.Instantiate(new InstantiationParameters(_parent));
            _instances.Add(instance);
            fill(i, instance);
        }
    }
}
