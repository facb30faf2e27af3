namespace Fernwick;

/// <summary>The gauge of the level's skill. Points fly here from the board, and count once the bar has filled up with them.</summary>
public sealed class UIInGameSkillInfo : Component
{
    const string PointPath = "UI/Screens/Page/InGame/FlyingSkillPoint_",
        CoverPath = "UI/Screens/Page/InGame/SkillInfoSkillIconCover/LevelCategory/";

    Image _gauge = null!;
    Text _gaugeText = null!;
    Node _gaugeStartPos = null!, _gaugeEndPos = null!, _flyingSkillPointParent = null!, _skillIconParent = null!;
    Group _glow = null!;

    /// <summary>Points that the bar takes in per second.</summary>
    float _pointsPerSecond = 5000;
    float _glowSeconds = 0.2f;

    /// <summary>Groups of points that are filling the bar now. `Shown`: points of a group that the bar shows already.</summary>
    readonly List<Charge> _charges = [];
    ClipPlayer? _skillIcon;
    InGameManager? _level;

    sealed class Charge
    {
        public int Shown;
    }

    AInGameSkill? Skill => _level?.SkillManager.Skill;

    protected override void OnEnable()
    {
        _level = World.Find<InGameManager>();
        if (_level is null) return;
        _level.SkillManager.ObtainSkillPoint += OnObtainSkillPoint;
        _level.SkillManager.ObtainSurplusSkillPoint += OnObtainSurplusSkillPoint;
        _level.SkillManager.OnUIUsedSkill += OnUsedSkill;
        _level.SkillManager.OnUIEndedSkill += OnEndedSkill;
        _level.SkillManager.OnUpdatedSkillPoint += UpdateGauge;
    }

    protected override void OnDisable()
    {
        if (_level is null) return;
        _level.SkillManager.ObtainSkillPoint -= OnObtainSkillPoint;
        _level.SkillManager.ObtainSurplusSkillPoint -= OnObtainSurplusSkillPoint;
        _level.SkillManager.OnUIUsedSkill -= OnUsedSkill;
        _level.SkillManager.OnUIEndedSkill -= OnEndedSkill;
        _level.SkillManager.OnUpdatedSkillPoint -= UpdateGauge;
    }

    /// <summary>Shows the gauge, or hides it in levels without a skill.</summary>
    public void SetInfo()
    {
        StopRoutines();
        _charges.Clear();
        _glow.Alpha = 0;
        _skillIcon?.Node.Destroy();
        _skillIcon = null;
        var level = World.Get<InGameManager>();
        var skill = level.SkillManager.Skill;
        Node.Active = skill is not null;
        if (skill is null) return;
        _skillIcon = Template.Get(UISkillBox.Path + skill.SkillData.ID).Instantiate(World, _skillIconParent).Require<ClipPlayer>();
        var cover = $"{CoverPath}{level.StartInfo.levelCategoryID}/{skill.SkillData.ID}";
        if (World.Resources.Exists(cover)) Template.Get(cover).Instantiate(World, _skillIcon.Node);
        UpdateGauge(skill.CurrSkillPoint, skill.SkillData.gauge);
    }

    void OnBtn() =>
        UIMsgModeless.Show(StringDataManager.I.GetString("all_star_arena.guide.skill"), Node, DirectionFlag.Top, nameof(UIInGameSkillInfo));

    /// <summary>Tells the skill where its gauge ends, because it acts from there.</summary>
    public void InitPos()
    {
        if (!Node.IsActive || _level is null) return;
        _level.SkillManager.SkillGaugeEndWorldPos = _level.CameraManager.Camera_OverUI.ToWorld(_gaugeEndPos.WorldPosition);
    }

    void UpdateGauge(int currSkillPoint, int maxSkillPoint)
    {
        foreach (var charge in _charges) currSkillPoint += charge.Shown;
        var shown = Math.Min(currSkillPoint, maxSkillPoint);
        _gauge.FillAmount = maxSkillPoint < 1 ? 0 : (float)shown / maxSkillPoint;
        _gaugeText.Value = $"{shown} / {maxSkillPoint}";
    }

    // ---- flying points

    /// <summary>Points that were launched in the frame `_frameOfPoints`: they start one after another.</summary>
    int _pointsInFrame;
    long _frameOfPoints;

    void OnObtainSkillPoint(Coord coord, int skillPoint, SkillPointKind kind)
    {
        var point = MakePoint(kind);
        point.Init(_level!, () => StartRoutine(ProcessAddSkillPoint(skillPoint)));
        if (World.Clock.Frame != _frameOfPoints) (_frameOfPoints, _pointsInFrame) = (World.Clock.Frame, 0);
        point.MoveTo(BoardToUI(coord), _gaugeStartPos.WorldPosition, _pointsInFrame++);
    }

    void OnObtainSurplusSkillPoint(Coord from, Coord to) => MakePoint(SkillPointKind.Surplus).MoveStraight(BoardToUI(from), BoardToUI(to));

    UIInGameFlyingSkillPoint MakePoint(SkillPointKind kind) =>
        Template.Get(PointPath + kind).Instantiate(World, _flyingSkillPointParent).Require<UIInGameFlyingSkillPoint>();
    Vector2 BoardToUI(Coord coord) => _level!.CameraManager.Camera_Board.ToScreen(_level.Board.GetWorldPos(coord));

    /// <summary>Fills the bar with points that have arrived. The level waits until the bar has stopped.</summary>
    IEnumerator<Wait> ProcessAddSkillPoint(int skillPoint)
    {
        if (Skill is not { } skill) yield break;
        if (_charges.Count == 0) _glow.FadeTo(1, _glowSeconds);
        World.Sounds.Play("sfx_skillEnergy_gain");
        using var move = _level!.Board.Lock(InGameLogicLockType.SkillGauge);
        skill.PreAddSkillPoint(skillPoint);
        var charge = new Charge();
        _charges.Add(charge);

        var duration = skillPoint / _pointsPerSecond;
        for (var elapsed = 0f; elapsed < duration && _gauge.FillAmount < 1;)
        {
            elapsed += World.Clock.Delta;
            charge.Shown = Math.Min(skillPoint, (int)(elapsed * skillPoint / duration));
            UpdateGauge(skill.CurrSkillPoint, skill.SkillData.gauge);
            yield return Wait.NextFrame;
        }

        _charges.Remove(charge);
        move.Dispose();
        skill.RemovePreAddedSkillPoint(skillPoint);
        _level.SkillManager.OnArrivedFlyingSkillPoint(skillPoint);
        if (_charges.Count > 0) yield break;
        if (skill.CurrSkillPoint < skill.SkillData.gauge && !_level.Logic.IsFastMode()) _skillIcon?.Play("charge");
        _glow.FadeTo(0, _glowSeconds);
    }

    void OnUsedSkill()
    {
        InitPos();
        if (!_level!.Logic.IsFastMode()) _skillIcon?.Play("launch");
    }

    void OnEndedSkill()
    {
        if (_level!.Logic.IsFastMode()) return;
        _skillIcon?.Play("reload");
        World.Sounds.Play("sfx_skill_firecracker_reload");
    }
}
