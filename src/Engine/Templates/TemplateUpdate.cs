namespace Engine;

/// <summary>Changes existing copies of a template to what its file says now.
/// Keeps values that the game has changed, unless the author has changed them, too.</summary>
sealed class TemplateUpdate
{
    readonly TemplatePlan _old, _now;
    readonly int[] _oldNodes, _oldComponents;

    internal TemplateUpdate(TemplatePlan old, TemplatePlan now)
    {
        (_old, _now) = (old, now);
        _oldNodes = MatchNodes();
        _oldComponents = MatchComponents();
    }

    /// <summary>Returns for each new node the index of the old one with the same name and the same names above it, or -1.</summary>
    int[] MatchNodes()
    {
        var before = KeysOf(_old);
        return Array.ConvertAll(KeysOf(_now), key => Array.IndexOf(before, key));
    }

    static string[] KeysOf(TemplatePlan plan)
    {
        var keys = new string[plan.Nodes.Count];
        var namesakes = new Dictionary<string, int>();
        for (var i = 0; i < keys.Length; i++)
        {
            var node = plan.Nodes[i];
            var key = node.Parent < 0 ? "" : $"{keys[node.Parent]}/{node.Name}";
            namesakes[key] = namesakes.GetValueOrDefault(key) + 1;
            keys[i] = $"{key}#{namesakes[key]}";
        }
        return keys;
    }

    int[] MatchComponents()
    {
        var matches = new int[_now.Components.Count];
        Array.Fill(matches, -1);
        foreach (var node in _now.Nodes)
        {
            if (_oldNodes[node.Index] < 0) continue;
            var before = _old.Nodes[_oldNodes[node.Index]];
            var free = Enumerable.Range(before.FirstComponent, before.EndComponent - before.FirstComponent).ToList();
            for (var c = node.FirstComponent; c < node.EndComponent; c++)
            {
                var match = free.FindIndex(at => _old.Components[at].Type == _now.Components[c].Type);
                if (match < 0) continue;
                matches[c] = free[match];
                free.RemoveAt(match);
            }
        }
        return matches;
    }

    internal void Apply(Node top)
    {
        var (before, after) = (_old.Rent(), _now.Rent());
        _old.Gather(top, before);
        for (var i = 0; i < _oldNodes.Length; i++) if (_oldNodes[i] >= 0) after.Nodes[i] = before.Nodes[_oldNodes[i]];
        for (var c = 0; c < _oldComponents.Length; c++) if (_oldComponents[c] >= 0) after.Components[c] = before.Components[_oldComponents[c]];
        for (var i = 0; i < _old.Nodes.Count; i++) if (Array.IndexOf(_oldNodes, i) < 0) before.Nodes[i]?.Destroy();
        for (var c = 0; c < _old.Components.Count; c++) if (Array.IndexOf(_oldComponents, c) < 0) before.Components[c]?.Destroy();

        var built = new List<Node>();
        for (var i = 0; i < _now.Nodes.Count; i++)
        {
            var plan = _now.Nodes[i];
            if (after.Nodes[i] is { } node) Change(node, plan);
            else if (_oldNodes[i] < 0 && after.Nodes[plan.Parent] is { } parent)
            {
                built.Add(_now.Build(top.World, parent, i, after));
                i = plan.End - 1;
            }
        }
        foreach (var plan in _now.Nodes)
            if (after.Nodes[plan.Index] is { } node && !built.Exists(b => b == node || node.IsBelow(b))) ChangeComponents(node, plan, after);
        foreach (var plan in _now.Nodes) PutInOrder(plan, after);
        foreach (var node in built) node.Wake();
        TemplatePlan.Return(before);
        TemplatePlan.Return(after);
    }

    void Change(Node node, NodePlan plan)
    {
        var before = _old.Nodes[_oldNodes[plan.Index]];
        node.Source = plan;
        TemplatePlan.RemoveMark(node);
        if (plan.IsFaulty) TemplatePlan.PutMark(node);
        if (plan.IsLike(before)) return;
        node.Name = plan.Name;
        plan.Apply(node);
    }

    void ChangeComponents(Node node, NodePlan plan, in TemplateCopy copy)
    {
        for (var c = plan.FirstComponent; c < plan.EndComponent; c++)
        {
            var settings = _now.Components[c].Settings;
            if (copy.Components[c] is { } component) Change(component, settings, _old.Components[_oldComponents[c]].Settings, copy);
            else if (_oldComponents[c] < 0 && _now.Components[c].Create(copy) is { } added)
            {
                copy.Components[c] = added;
                foreach (var setting in settings) setting.Apply(added, copy);
                node.Add(added);
            }
        }
    }

    static void Change(Component component, Setting[] settings, Setting[] before, in TemplateCopy copy)
    {
        foreach (var setting in settings)
            if (Array.Find(before, s => s.Member == setting.Member) is not { } known || !setting.IsLike(known)) setting.Apply(component, copy);
        foreach (var setting in before)
            if (!Array.Exists(settings, s => s.Member == setting.Member))
                setting.Member.Set(component, setting.Member.Get(Members.Of(component.GetType()).Create()));
    }

    /// <summary>Makes sure that the node comes after the sibling that the file has before it.</summary>
    void PutInOrder(NodePlan plan, in TemplateCopy copy)
    {
        if (copy.Nodes[plan.Index] is not { } node) return;
        for (var i = plan.Index - 1; i > plan.Parent; i--)
        {
            if (_now.Nodes[i].Parent != plan.Parent || copy.Nodes[i] is not { } sibling || sibling.Parent != node.Parent) continue;
            if (node.Index < sibling.Index) node.Index = sibling.Index;
            return;
        }
    }
}
