/** The tables that the client reads. The other tables of the pack are for servers. */
export const clientTables: ReadonlySet<string> = new Set(
  `
    q_achievement q_achievement_type q_arena q_attribute_rise q_backpack_grid q_beauty
    q_beauty_addition q_beauty_skills q_beauty_up q_boss_world q_buff q_character
    q_character_attribute q_demonstar q_earthemperor q_equip_holy q_equip_forge q_equip_suit_bonus
    q_func_guide q_first_charge q_ghost q_ghost_addition q_ghost_up q_gift
    q_global q_glyph_warding q_goldenbody q_goldenbody_up q_guild q_guild_skill
    q_investment q_item q_item_forge q_item_simpact q_kreed q_lan
    q_lucky_draw q_lucky_draw_total q_manor q_map q_map_transfer q_minimapshow
    q_mission_base q_mission_bubble q_mission_reword q_mission_section q_mission_segment q_monster
    q_monster_dropprob q_monster_introduce q_newfuc_hint q_newfunc q_npc q_operator_level
    q_quest_guide q_raid q_ranking_guild q_resources_recovery q_role_random_name q_seven_land
    q_shop_base q_shop_describe q_sign q_skill_model q_skill_public q_story
    q_suit q_target q_timing q_system_activity q_tipconfig q_treasurehunt
    q_treasuretype q_upgrade q_vacant q_vip q_vitality q_vitality_bonus
    q_weaponride q_weaponride_addition q_weaponride_skills q_weaponride_up q_zone q_resline
    q_resline_addition q_resline_up q_resline_remove q_resline_skills q_ghost_story q_melt_attribute
    q_exp_zone q_tujian q_escort q_temple q_taijizhidian q_taijizhidian_type
    q_disguise q_disguise_upgrade q_disguise_advance q_fashion q_title q_monicker
    q_equipt_compound q_rest q_retinue_skill q_play_freely q_special q_illusion
    q_scene_monter_zone q_online q_godarms_up q_godarms_base q_extra`
    .trim()
    .split(/\s+/),
);
