namespace Fernwick;

/// <summary>The icons of all contents that are open, on signs that hang from ropes. Each keeps its place all day, so that fingers find it. Up to
/// `MostLarge` signs with something for the player become large when the player comes in, and stay so during the visit.</summary>
public sealed class UILobbySigns : Component
{
    const int MostLarge = 3;
    const float RestSeconds = 4, DropSeconds = 0.04f, RopeAboveFirst = 190, RopeLength = 1200;

    readonly List<Node> _ropes = [];

    /// <summary>`_day`: day of the last update. `_isSettled`: true once the arrival on that day is over,
    /// after which the signs keep their sizes.</summary>
    int _day;
    bool _isSettled;

    /// <summary>Holds the icons of the shop's offers.</summary>
    Node _counter = null!;

    /// <summary>`_hanging`: the icons on the ropes. `_icons`: all icons, also those of the shop's offers.</summary>
    AUILobbyIcon[] _hanging = [], _icons = [];

    protected override void OnCreate()
    {
        _hanging = [.. _ropes.SelectMany(static rope => rope.FindAll<AUILobbyIcon>(true))];
        _icons = [.. _hanging, .. _counter.FindAll<AUILobbyIcon>(true)];
    }

    protected override void OnEnable()
    {
        _day = 0;
        StartRoutine(ProcessSwing());
    }

    /// <summary>Shows all icons. While the player is arriving, new icons stay hidden until their content is announced.</summary>
    public void SetInfo(PlayerView player, bool isArriving)
    {
        // Positions from which the signs glide to their new places. Empty at the first update, after which the signs drop in from the roof.
        var places = _day == 0 ? [] : _icons.Where(static icon => icon.Node.Active).Select(static icon => (icon.Sign, icon.Sign.Place)).ToArray();
        foreach (var icon in _icons) icon.SetInfo(player);
        _isSettled &= _day == Calendar.Today;
        if (!_isSettled) ChooseLarge();
        if (Global.TemporaryInfoManager.dayOfSigns != Calendar.Today) Global.TemporaryInfoManager.signs.Clear();
        foreach (var rope in _ropes) GivePlaces(rope);
        (_day, _isSettled) = (Calendar.Today, _isSettled || !isArriving);
        if (_isSettled) Global.TemporaryInfoManager.dayOfSigns = _day;
        foreach (var icon in _icons) if (icon.Node.Active) icon.Sign.Await(isArriving && icon.IsNew(player));
        foreach (var (sign, place) in places) sign.GlideFrom(place);
    }

    /// <summary>Chooses the large signs: first those with something to take, then those that only invite.
    /// In both groups, what ends first comes first.</summary>
    void ChooseLarge()
    {
        var large = _hanging.Where(static icon => icon.Node.Active && icon.Sign.IsCalling)
            .OrderBy(static icon => icon.Sign.AlertCount == 0).ThenBy(static icon => icon.Sign.EndTicks).Take(MostLarge).ToHashSet();
        foreach (var icon in _hanging) icon.Sign.SetLarge(large.Contains(icon));
    }

    /// <summary>Gives each sign of a rope its place. A new one may take the place of one that is gone;
    /// the others stay where they are until the next day.</summary>
    static void GivePlaces(Node rope)
    {
        var signs = rope.FindAll<UILobbySign>(false);
        if (!Global.TemporaryInfoManager.signs.TryGetValue(rope.Name, out var places)) Global.TemporaryInfoManager.signs[rope.Name] = places = [];
        foreach (var sign in signs.Where(sign => !places.Contains(sign.Node.Name)))
        {
            var free = places.FindIndex(name => !signs.Exists(sign => sign.Node.Name == name));
            if (free < 0) places.Add(sign.Node.Name);
            else places[free] = sign.Node.Name;
        }
        foreach (var sign in signs) sign.HangAt(places.IndexOf(sign.Node.Name));
        rope.Child("rope")!.Require<Image>().FillAmount = signs.Count == 0 ? 0
            : (RopeAboveFirst + signs.Max(sign => places.IndexOf(sign.Node.Name)) * UILobbySign.Height) / RopeLength;
    }

    /// <summary>For automatic players: opens a content in which they have something to do. Returns false if only levels are left.</summary>
    public bool PressForAuto(AUIComponent.AutoPlayData autoPlayData)
    {
        var sign = Array.Find(_icons, icon => icon.Node.Active && icon.HasMoreToPlay(Global.Player!, autoPlayData));
        sign?.OnBtn();
        return sign is not null;
    }

    /// <summary>Lets the signs drop in from the roof. After that, the large ones that call the player swing in turn.</summary>
    IEnumerator<Wait> ProcessSwing()
    {
        foreach (var icon in _icons)
        {
            if (!icon.Node.IsActive) continue;
            icon.Sign.Swing();
            yield return Wait.Seconds(DropSeconds);
        }
        for (var next = 0; ;)
        {
            yield return Wait.Seconds(RestSeconds);
            for (var i = 0; i < _icons.Length; i++)
            {
                var icon = _icons[next++ % _icons.Length];
                if (!icon.Node.Active || icon.Sign is not { IsLarge: true, IsCalling: true }) continue;
                icon.Sign.Swing();
                break;
            }
        }
    }
}
