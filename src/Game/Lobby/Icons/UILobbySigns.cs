namespace Fernwick;

/// The ropes of the fair with the signs of all contents that are open. They close up where one is missing.
public sealed class UILobbySigns : Component
{
    const int MostLit = 3;
    const float RestSeconds = 4, DropSeconds = 0.04f, SignStep = 202, RopeAboveFirst = 190, RopeLength = 1200;

    readonly List<Node> _ropes = [];

    /// Where offers stand.
    Node _counter = null!;
    AUILobbyIcon[] _icons = [];
    readonly List<UILobbySign> _lit = [];

    protected override void OnCreate() => _icons = [.. _ropes.Append(_counter).SelectMany(static place => place.FindAll<AUILobbyIcon>(true))];

    protected override void OnEnable() => StartRoutine(ProcessSwing());

    /// While things still come in, what is new waits for its turn.
    public void SetInfo(PlayerView player, bool isArriving)
    {
        foreach (var icon in _icons)
        {
            icon.SetInfo(player);
            if (icon.Node.Active) icon.Sign.Await(isArriving && icon.IsNew(player));
        }
        foreach (var rope in _ropes)
        {
            var signs = rope.FindAll<AUILobbyIcon>(false).Count;
            rope.Child("rope")!.Require<Image>().FillAmount = signs == 0 ? 0 : (RopeAboveFirst + (signs - 1) * SignStep) / RopeLength;
        }
        _lit.Clear();
        // What ends first is most urgent.
        _lit.AddRange(_icons.Where(static icon => icon.Node.Active && icon.Sign.AlertCount > 0).Select(static icon => icon.Sign)
            .OrderBy(static sign => sign.EndTicks == 0 ? long.MaxValue : sign.EndTicks).Take(MostLit));
        foreach (var icon in _icons) icon.Sign.IsLit = _lit.Contains(icon.Sign);
    }

    /// For automatic players: opens what has something for them to do. False when only levels are left.
    public bool PressForAuto(AUIComponent.AutoPlayData autoPlayData)
    {
        var sign = Array.Find(_icons, icon => icon.Node.Active && icon.HasMoreToPlay(Global.Player!, autoPlayData));
        sign?.OnBtn();
        return sign is not null;
    }

    /// The signs drop in from the roof; later those that are lit swing by turns.
    IEnumerator<Wait> ProcessSwing()
    {
        foreach (var icon in _icons)
        {
            if (!icon.Node.IsActive) continue;
            icon.Sign.Swing();
            yield return Wait.Seconds(DropSeconds);
        }
        for (var next = 0; ; next++)
        {
            yield return Wait.Seconds(RestSeconds);
            if (_lit.Count > 0) _lit[next % _lit.Count].Swing();
        }
    }
}
